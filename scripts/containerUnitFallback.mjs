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
      // These declarations need an `@supports` rule. Old browsers accept any value in a custom property, and the build
      // keeps only one of two `transform` declarations.
      if (/--|^transform/.test(`${one}`))
        one.parent.after(elsewhere(`${one.parent.selector} { ${one.prop}: ${value} }`))
      else one.cloneBefore({ value })
    })
  },
}
