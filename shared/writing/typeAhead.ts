import { isTyping } from '~/shared/ui/useShortcut'

/** Whoever has waited this long for a field no longer counts on it. */
const longestWait = 10_000

let giveUp: (() => void) | undefined

const write = (text: string) => {
  for (const [place, line] of text.split('\n').entries()) {
    if (place > 0) document.execCommand('insertParagraph')
    if (line) document.execCommand('insertText', false, line)
  }
}

/**
 * A field is on its way, and what is typed is meant for it: no key acts on the page meanwhile, and the next field that gets
 * the focus gets the text. Answers how to give that up.
 */
export function typeAhead(): () => void {
  if (giveUp) return giveUp
  let text = ''
  let hasArrived = false
  const listening = new AbortController()
  const timer = setTimeout(() => stop(), longestWait)
  const stop = () => {
    clearTimeout(timer)
    listening.abort()
    giveUp = undefined
  }
  const options = { signal: listening.signal, capture: true }
  const hold = (event: KeyboardEvent) => {
    const { key } = event
    const isSign = key.length === 1
    // The field has the focus already, and must not get these before what was typed first.
    const isForField = !hasArrived && isTyping(event.target)
    if (isForField || event.metaKey || (event.ctrlKey && !event.getModifierState('AltGraph'))) return
    if (key === 'Escape') stop()
    if (!isSign && key !== 'Enter' && key !== 'Backspace') return
    event.preventDefault()
    event.stopImmediatePropagation()
    text = key === 'Backspace' ? text.slice(0, -1) : text + (isSign ? key : '\n')
  }
  const arrive = ({ target }: FocusEvent) => {
    if (!isTyping(target)) return
    hasArrived = true
    // The field has its caret a moment after the focus.
    setTimeout(() => {
      if (listening.signal.aborted) return
      stop()
      write(text)
    })
  }
  window.addEventListener('keydown', hold, options)
  window.addEventListener('focusin', arrive, options)
  window.addEventListener('pointerdown', stop, options)
  giveUp = stop
  return stop
}
