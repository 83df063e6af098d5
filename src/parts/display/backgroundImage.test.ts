/*
 * Sets each address as a real style, so that the browser's own parser shows whether quotes,
 * brackets and spaces survive.
 */
import { expect, test } from 'vitest'
import { backgroundImage } from './backgroundImage'

test.each(['/pictures/湖 边(1).jpg', '/pictures/%E6%B9%96%20b.jpg', `/pictures/it's "here".jpg`])(
  'a picture with the address %s is shown as a background image',
  (address) => {
    const heading = document.createElement('h1')
    document.body.append(heading)
    heading.style.backgroundImage = backgroundImage(address)!
    // Computed styles contain the resolved, percent-encoded address, so the expected one goes
    // through `URL`, too.
    expect(getComputedStyle(heading).backgroundImage).toBe(`url("${new URL(address, location.href)}")`)
  },
)
