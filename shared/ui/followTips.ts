const wait = 300
/** Long enough to reach the tip with the pointer. */
const leave = 120
/** Keeps a tip long enough to be read where a finger covers it or lifts at once. */
const shortestTouch = 1500

const tipOf = (target: EventTarget | null) =>
  target instanceof Element ? (target.closest<HTMLElement>('[data-tip]') ?? undefined) : undefined

/** Focus that returns to a button when its menu or dialog closes is no wish to read about the button. */
function isOnTheWay({ target, relatedTarget: before }: FocusEvent): boolean {
  if (!(target instanceof Element) || !(before instanceof Element)) return false
  return target.matches(':focus-visible') && (!before.closest('[role="menu"]') || !!target.closest('[role="menu"]'))
}

/**
 * Tells which control somebody points at long enough, or comes to by keyboard, to read about it; undefined when the words
 * should go. `prepare` is called as soon as that may happen. Answers how to stop, and how to close what is open.
 */
export function followTips(show: (control: HTMLElement | undefined) => void, prepare: () => void) {
  const isTouched = window.matchMedia('(hover: none)').matches
  const ending = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  let pointed: HTMLElement | undefined
  let shown: HTMLElement | undefined
  let openedAt = 0
  let closedAt = 0

  function close() {
    clearTimeout(timer)
    if (!shown) return
    shown = undefined
    closedAt = Date.now()
    show(undefined)
  }
  function open(control: HTMLElement) {
    clearTimeout(timer)
    // What it has opened says more, and would lie below the tip.
    if (!control.isConnected || control.matches('[aria-haspopup][aria-expanded="true"]')) return
    shown = control
    openedAt = Date.now()
    show(control)
  }
  function closeSoon() {
    clearTimeout(timer)
    const rest = isTouched ? openedAt + shortestTouch - Date.now() : leave
    if (shown) timer = setTimeout(close, Math.max(0, rest))
  }
  function point({ target, pointerType }: PointerEvent) {
    if (pointerType === 'touch') return
    if (target instanceof Element && target.closest('[data-tip-bubble]')) {
      clearTimeout(timer)
      pointed = shown
      return
    }
    const control = tipOf(target)
    if (control === pointed) {
      if (control && control === shown) clearTimeout(timer)
      return
    }
    pointed = control
    closeSoon()
    if (!control || control === shown) return
    prepare()
    // After one the next opens at once.
    const isReading = shown || Date.now() - closedAt < wait
    clearTimeout(timer)
    timer = setTimeout(() => open(control), isReading ? 0 : wait)
  }

  const listen = <Name extends keyof DocumentEventMap>(name: Name, act: (event: DocumentEventMap[Name]) => void) =>
    document.addEventListener(name, act, { capture: true, passive: true, signal: ending.signal })
  listen('pointerover', point)
  listen('pointerdown', close)
  listen('click', ({ target }) => {
    close()
    const control = tipOf(target)
    if (control?.dataset.tipPress === undefined) return
    prepare()
    open(control)
  })
  listen('focusin', (event) => {
    const control = tipOf(event.target)
    if (!control || !isOnTheWay(event)) return
    prepare()
    open(control)
  })
  listen('focusout', closeSoon)
  listen('scroll', ({ target }) => {
    if (shown && target instanceof Node && target.contains(shown)) close()
  })
  return {
    close,
    stop: () => {
      clearTimeout(timer)
      ending.abort()
    },
  }
}
