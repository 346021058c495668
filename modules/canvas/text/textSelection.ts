import { createObservable } from '~/shared/editor/observable'

const active = '[data-canvas-richtext-active]'
let latest: HTMLElement | null = null

/** The text that is being written, wherever it stands. Each letter asks for it: it is looked for only when it is another. */
export function activeText(): HTMLElement | null {
  if (!latest?.isConnected || !latest.matches(active)) latest = document.querySelector<HTMLElement>(active)
  return latest
}

/** What was marked last: it holds while the focus is in a menu or a field. It moves along with what is written. */
export const savedTextRange = createObservable<Range | undefined>(undefined)

function isSaved({ startContainer, startOffset, endContainer, endOffset }: Range): boolean {
  const saved = savedTextRange.get()
  return (
    saved?.startContainer === startContainer &&
    saved.startOffset === startOffset &&
    saved.endContainer === endContainer &&
    saved.endOffset === endOffset
  )
}

/** Keeps what is marked in the text now. */
export function saveTextSelection(): void {
  const [selection, root] = [getSelection(), activeText()]
  if (!root || !selection?.rangeCount) return
  const range = selection.getRangeAt(0)
  if (root.contains(range.commonAncestorContainer) && !isSaved(range)) savedTextRange.set(range.cloneRange())
}

export function restoreTextSelection(): void {
  const range = savedTextRange.get()
  if (!range || !activeText()?.contains(range.commonAncestorContainer)) return
  getSelection()?.removeAllRanges()
  getSelection()?.addRange(range.cloneRange())
}

/** After a menu has closed: the marked words are written on in. */
export function returnToText(): void {
  requestAnimationFrame(() => {
    activeText()?.focus({ preventScroll: true })
    restoreTextSelection()
  })
}

/** The marked words of the text that is being written. */
export function markedRange(): Range | undefined {
  const range = savedTextRange.get()
  return range && !range.collapsed && activeText()?.contains(range.commonAncestorContainer) ? range : undefined
}

/** Whether nothing but spaces is left out. */
export function selectionCoversWholeText(): boolean {
  const [range, root] = [markedRange(), activeText()]
  if (!range || !root?.textContent?.trim()) return false
  const [before, after] = [document.createRange(), document.createRange()]
  before.selectNodeContents(root)
  before.setEnd(range.startContainer, range.startOffset)
  after.selectNodeContents(root)
  after.setStart(range.endContainer, range.endOffset)
  return !before.toString().trim() && !after.toString().trim()
}
