/**
 * Browsers before Chromium 105 and Safari 16 don't support container units. They get viewport units instead, which have
 * the same size on phones.
 *
 * @type {import('postcss').Plugin}
 */
export const containerUnitFallback = {
  postcssPlugin: 'container-unit-fallback',
  Once(root, { parse }) {
    const elsewhere = (css) => parse(`@supports not (width: 1cqw) { ${css} }`, { from: root.source.input.from })
    root.walkAtRules('container', (one) => void one.after(elsewhere(one.clone({ name: 'media' }))))
    root.walkDecls((one) => {
      const value = one.value.replace(/(\d)cq([wh])/g, '$1v$2')
      if (value === one.value) return
      // Custom properties and `transform` need an `@supports` rule. An old browser accepts any value in a custom
      // property, so it would not use a fallback above it. Of two `transform` declarations, the build keeps only one.
      if (/--|^transform/.test(`${one}`))
        one.parent.after(elsewhere(`${one.parent.selector} { ${one.prop}: ${value} }`))
      else one.cloneBefore({ value })
    })
  },
}
