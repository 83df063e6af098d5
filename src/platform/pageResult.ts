import { openPage, pageBelow, topPage } from './pageStack'

/** Lets a page open another page and wait for its result, such as a place on the map. */
export function createPageResult<T>() {
  let given: T | undefined
  return {
    /** Opens the other page and waits until the user is back. Returns undefined if there is no result. */
    openAndWait(url: string) {
      const { handlers } = topPage()!
      given = undefined
      openPage(url)
      return new Promise<T | undefined>((done) => {
        handlers.show.add(function returned() {
          handlers.show.delete(returned)
          done(given)
          given = undefined
        })
      })
    },
    /** Sets the result. The opened page calls this function before it goes back. */
    resolve(value: T) {
      given = value
      const opener = pageBelow(topPage()!)
      if (opener) opener.userWaits = true
    },
  }
}
