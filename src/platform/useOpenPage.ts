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

/** The highest `z-index` of a popup so far. Page bars, covers and floating buttons stay below 1000. */
let topLayer = 1000

/** Returns the page that contains the component. Its handlers and timers end when the component is unmounted. */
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
    /** The page's own title, shown instead of the platform's name. */
    get title() {
      return page.title
    },
    set title(title: string | undefined) {
      page.title = title
    },
    /** The page is on top, and the app is in the foreground. */
    get visible() {
      return page.visible
    },
    get onTop() {
      return page === topPage()
    },
    /**
     * Calls `handler` when the page becomes visible: after it has loaded, after the page above has closed, and when the
     * user returns to the app.
     */
    onShow: (handler: Handler<'show'>) => listen('show', handler),
    /** Calls `handler` when the user returns to the page, but not when the page first becomes visible. */
    onReturn(handler: Handler<'show'>) {
      let seen = page.visible || page !== topPage()
      listen('show', () => {
        if (seen) return handler()
        seen = true
      })
    },
    onHide: (handler: Handler<'hide'>) => listen('hide', handler),
    /**
     * Calls `handler` when the user pulls the page down. The refresh indicator stays until the handler's promise
     * settles.
     */
    onPullDown: (handler: Handler<'pullDown'>) => listen('pullDown', handler),
    onScroll: (handler: Handler<'scroll'>) => listen('scroll', handler),
    onListReload: (handler: Handler<'listReload'>) => listen('listReload', handler),
    emitListReload: () => emitPageEvent(page, 'listReload'),
    scrollTo: (top: number) => page.scrollArea?.scrollTo({ top }),
    scrollHeight: () => page.scrollArea?.scrollHeight ?? 0,
    /** The last element of the page. It is in view when the user has scrolled to the end. */
    end: () => page.scrollArea?.lastElementChild,
    get hasForm() {
      return hasForm(page)
    },
    below: () => pageBelow(page),
    /** Goes back, unless another page covers this one. */
    back(count = 1) {
      if (page === topPage()) goBack(count)
    },
    /** Goes back, or to the home page if this is the only page. */
    leave() {
      if (page !== topPage()) return
      if (openPages.length > 1) goBack()
      else goHome()
    },
    /** The element that contains the page and its popups. */
    get frame() {
      return page.scrollArea?.parentElement ?? undefined
    },
    /**
     * Lets going back close a popup instead of the page. The popup that was opened last closes first. Returns the
     * `z-index` that puts the popup above the others.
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
    /** Calls `run` once, after `ms`. Returns a function that cancels it. */
    after: (ms: number, run: () => void) => keep(setTimeout(run, ms)),
    /** Resolves after `ms`, but never if the page closes first. */
    wait: (ms: number) => new Promise<void>((done) => void keep(setTimeout(done, ms))),
    /** Calls `run` every `ms`. Returns a function that stops it. */
    every: (ms: number, run: () => void) => keep(setInterval(run, ms)),
  }
}
