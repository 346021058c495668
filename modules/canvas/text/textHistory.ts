import { rangeOf, spanOf, type TextSpan } from '~/shared/drawing/elements/text/textPlaces'

type State = { markup: string; marked: TextSpan; putBack: () => void }
const most = 200

/**
 * Undo while a text is being written, word by word. What is written with an input method is one step, too. What changes
 * elsewhere with the text is remembered with each step, and put back with it.
 */
export function createTextHistory(
  root: HTMLElement,
  onRestore: () => void,
  remember: () => () => void = () => () => {},
) {
  const past: State[] = []
  const future: State[] = []
  let isInWord = false

  const now = (): State => {
    const selection = getSelection()
    const range = selection?.rangeCount ? selection.getRangeAt(0) : undefined
    const marked = range && root.contains(range.startContainer) ? spanOf(root, range) : { start: 0, end: 0 }
    return { markup: root.innerHTML, marked, putBack: remember() }
  }
  function keep(): void {
    past.push(now())
    if (past.length > most) past.shift()
    future.length = 0
    isInWord = false
  }
  function restore(from: State[], to: State[]): void {
    const state = from.pop()
    if (!state) return
    to.push(now())
    state.putBack()
    root.innerHTML = state.markup
    const selection = getSelection()
    selection?.removeAllRanges()
    selection?.addRange(rangeOf(root, state.marked))
    isInWord = false
    onRestore()
  }
  return {
    keep,
    /** Before the browser writes: letters of a word are one step. */
    before({ inputType, data }: InputEvent): void {
      const isLetter = inputType === 'insertText' && !!data && /\S/.test(data)
      if (isLetter && isInWord) return
      if (inputType === 'insertCompositionText') return
      keep()
      isInWord = isLetter
    },
    undo: () => restore(past, future),
    redo: () => restore(future, past),
  }
}
