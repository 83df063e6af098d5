import { openPage, pageBelow, topPage } from './pageStack'

/** Something that a page hands back to the one below it. */
export function handBack<T>() {
  let given: T | undefined
  return {
    /** Opens the page, and waits until the user is back; undefined without anything handed back. */
    from(url: string) {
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
    /** For the page that `from` has opened, before it goes back. */
    give(value: T) {
      given = value
      const opener = pageBelow(topPage()!)
      if (opener) opener.userWaits = true
    },
  }
}
