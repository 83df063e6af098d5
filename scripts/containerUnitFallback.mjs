/**
 * Where the engine can't measure by the frame yet, before Chromium 105 and Safari 16, styles measure by the window. On
 * phones both are the same.
 *
 * @type {import('postcss').Plugin}
 */
export const containerUnitFallback = {
  postcssPlugin: 'window-units',
  Once(root, { parse }) {
    const elsewhere = (css) => parse(`@supports not (width: 1cqw) { ${css} }`, { from: root.source.input.from })
    root.walkAtRules('container', (one) => void one.after(elsewhere(one.clone({ name: 'media' }))))
    root.walkDecls((one) => {
      const value = one.value.replace(/(\d)cq([wh])/g, '$1v$2')
      if (value === one.value) return
      // Engines take a line with a custom property before they can read it, and of two `transform` the build keeps one.
      if (/--|^transform/.test(`${one}`))
        one.parent.after(elsewhere(`${one.parent.selector} { ${one.prop}: ${value} }`))
      else one.cloneBefore({ value })
    })
  },
}
