import { getCurrentScope, inject, onScopeDispose, shallowRef, watch } from 'vue'
import {
  emitPageEvent,
  goBack,
  goHome,
  type Handler,
  openPages,
  type PageEvents,
  pageBelow,
  pageKey,
  topPage,
} from './pageStack'
import { hasForm } from './typedText'

/** The highest `z-index` so far of what opens over a page. Page bars, covers and floating buttons stay below 1000. */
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
    /** The page's own title, in place of the platform's name. */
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
    /** No other page lies over this one, so it may open another. */
    get onTop() {
      return page === topPage()
    },
    /**
     * Calls back when the page comes into sight: once it has loaded, when no other page covers it any more, and when
     * the user returns to the app.
     */
    onShow: (handler: Handler<'show'>) => listen('show', handler),
    /**
     * Calls back when the user returns to the page: at each show but the first. A component that is set up after that
     * one, or while another page covers this one, is called at its own first show, too.
     */
    onReturn(handler: Handler<'show'>) {
      let seen = page.visible || page !== topPage()
      listen('show', () => {
        if (seen) return handler()
        seen = true
      })
    },
    onHide: (handler: Handler<'hide'>) => listen('hide', handler),
    /** Calls back when the page is pulled down. The refresh mark stays until what the handler returns is settled. */
    onPullDown: (handler: Handler<'pullDown'>) => listen('pullDown', handler),
    onScroll: (handler: Handler<'scroll'>) => listen('scroll', handler),
    onAsk: (handler: Handler<'ask'>) => listen('ask', handler),
    tellAsk: () => emitPageEvent(page, 'ask'),
    scrollTo: (top: number) => page.scrollArea?.scrollTo({ top }),
    /** How long the page is, in px. */
    scrollHeight: () => page.scrollArea?.scrollHeight ?? 0,
    /** An element that is in sight once the page has been scrolled to its end. */
    end: () => page.scrollArea?.lastElementChild,
    get hasForm() {
      return hasForm(page)
    },
    /** The page below, if there is one. */
    below: () => pageBelow(page),
    /** Goes back, unless another page was opened on top of this one meanwhile. */
    back(count = 1) {
      if (page === topPage()) goBack(count)
    },
    /** Goes back, or home when there is nothing to go back to. */
    leave() {
      if (page !== topPage()) return
      if (openPages.length > 1) goBack()
      else goHome()
    },
    /** The element that holds the page and all that opens over it. */
    get frame() {
      return page.scrollArea?.parentElement ?? undefined
    },
    /**
     * Lets going back close something that opens over the page: first what has opened last, and the page itself only
     * after that. Returns the `z-index` that puts it on top.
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
