import { getCurrentScope, inject, onScopeDispose, shallowRef, watch } from 'vue'
import { back, goHome, type Handler, openPages, type PageEvents, pageBelow, pageKey, tell, topPage } from './pageStack'
import { hasForm } from './typed'

/** Page bars, covers and buttons that float lie below. */
let topLayer = 1000

/**
 * The page that a component stands on. Its load is the component's setup, its end `onUnmounted`.
 * Handlers and timers end with the component that set them.
 */
export function useOpenPage() {
  const page = inject(pageKey)
  const scope = getCurrentScope()
  if (!page || !scope) throw new Error('a page is only known during the setup of a component on it')
  const timers = new Set<ReturnType<typeof setTimeout>>()
  onScopeDispose(() => timers.forEach(clearTimeout))

  function keep(timer: ReturnType<typeof setTimeout>) {
    if (scope!.active) timers.add(timer)
    else clearTimeout(timer)
    return () => clearTimeout(timer)
  }

  function listen<E extends keyof PageEvents>(event: E, handler: Handler<E>) {
    const handlers = page!.handlers[event] as Set<Handler<E>>
    handlers.add(handler)
    scope!.run(() => onScopeDispose(() => handlers.delete(handler)))
  }

  return {
    path: page.path,
    options: page.options,
    /** Its own, in place of the platform's name. */
    get title() {
      return page.title
    },
    set title(title: string | undefined) {
      page.title = title
    },
    /** On top, with the app in front. */
    get visible() {
      return page.visible
    },
    /** No other page lies over this one: what leads on from here may do so. */
    get onTop() {
      return page === topPage()
    },
    /** Covered and uncovered by other pages, or by leaving and returning to the app. The first show follows the load. */
    onShow: (handler: Handler<'show'>) => listen('show', handler),
    /** The user is back: every show but the first, unless another page lay over this one by then. */
    onReturn(handler: Handler<'show'>) {
      let seen = page.visible || page !== topPage()
      listen('show', () => {
        if (seen) return handler()
        seen = true
      })
    },
    onHide: (handler: Handler<'hide'>) => listen('hide', handler),
    /** The refresh mark stays until what the handler returns is settled. */
    onPullDown: (handler: Handler<'pullDown'>) => listen('pullDown', handler),
    onScroll: (handler: Handler<'scroll'>) => listen('scroll', handler),
    onAsk: (handler: Handler<'ask'>) => listen('ask', handler),
    tellAsk: () => tell(page, 'ask'),
    scrollTo: (top: number) => page.scrollArea?.scrollTo({ top }),
    /** How long the page is, in px. */
    scrollHeight: () => page.scrollArea?.scrollHeight ?? 0,
    /** Is in sight when the page has been scrolled to its end. */
    end: () => page.scrollArea?.lastElementChild,
    get hasForm() {
      return hasForm(page)
    },
    /** The page below, if there is one. */
    below: () => pageBelow(page),
    /** Goes back, unless another page was opened on top of this one meanwhile. */
    back(count = 1) {
      if (page === topPage()) back(count)
    },
    /** Goes back, or home when there is nothing to go back to. */
    leave() {
      if (page !== topPage()) return
      if (openPages.length > 1) back()
      else goHome()
    },
    /** Where everything stands that opens over the page. */
    get frame() {
      return page.scrollArea?.parentElement ?? undefined
    },
    /**
     * For whatever opens over the page: going back closes what has opened last, and then the page itself. Gives the `z-index`
     * with which the last lies on top.
     */
    closesOnBack(isOpen: () => unknown, close: () => void) {
      const layer = shallowRef(topLayer)
      watch(
        isOpen,
        (open, _, whenClosed) => {
          if (!open) return
          layer.value = ++topLayer
          page.closers.add(close)
          whenClosed(() => page.closers.delete(close))
        },
        { immediate: true },
      )
      return layer
    },
    /** Runs once, after so many ms; returns how to call it off. */
    after: (ms: number, run: () => void) => keep(setTimeout(run, ms)),
    /** Ends after so many ms; never, once the page has gone. */
    wait: (ms: number) => new Promise<void>((done) => void keep(setTimeout(done, ms))),
    /** Runs every so many ms; returns how to end it. */
    every: (ms: number, run: () => void) => keep(setInterval(run, ms)),
  }
}
