/**
 * Where the engine can't measure by the frame yet, before Chromium 105 and Safari 16, styles measure by the window. On
 * phones both are the same.
 *
 * @type {import('postcss').Plugin}
 */
export const windowUnits = {
  postcssPlugin: 'window-units',
  Once(root, { parse }) {
    const elsewhere = (css) => parse(`@supports not (width: 1cqw) { ${css} }`, { from: root.source.input.from })
    root.walkAtRules('container', (one) => void one.after(elsewhere(one.clone({ name: 'media' }))))
    root.walkDecls((one) => {
      const value = one.value.replace(/(\d)cq([wh])/g, '$1v$2')
      if (value === one.value) return
      // Where a custom property stands, engines take a line before they can read it.
      if (`${one}`.includes('--')) one.parent.after(elsewhere(`${one.parent.selector} { ${one.prop}: ${value} }`))
      else one.cloneBefore({ value })
    })
  },
}
