/*
 * Turns what stands in an editable element into text and break segments, and moves the caret
 * between character offsets and places in those segments. `caretToSegment` expects segments parsed
 * from the editor as it is now, since it lays a live offset over their lengths.
 */
import type { ScriptSegment } from '~/shared/recording/sound/timeScript'

/** A place in the texts between the pauses. */
export type SegmentCaret = { segmentIndex: number; charOffset: number }

/** What somebody wrote, with the pauses that stand in it as elements. */
export function parseScriptSegments(editor: Element): ScriptSegment[] {
  const segments: ScriptSegment[] = []
  let run = ''
  // An empty run adds nothing, so two breaks side by side get no text between them.
  const endRun = () => {
    if (run) segments.push({ type: 'text', value: run })
    run = ''
  }
  const walk = (parent: Node) => {
    for (const node of parent.childNodes) {
      if (node.nodeType === Node.TEXT_NODE) run += node.textContent ?? ''
      if (!(node instanceof HTMLElement)) continue
      const { breakSeconds } = node.dataset
      if (breakSeconds !== undefined) {
        endRun()
        // `|| 1` catches NaN and 0 alike: "0" becomes one second, "0.5" stays.
        segments.push({ type: 'break', seconds: Number.parseFloat(breakSeconds) || 1 })
      } else if (node.tagName === 'BR') run += '\n'
      else walk(node)
    }
  }
  walk(editor)
  endRun()
  return segments.length > 0 ? segments : [{ type: 'text', value: '' }]
}

export function getCaretOffset(editor: Element): number | null {
  const selection = getSelection()
  const range = selection && selection.rangeCount > 0 ? selection.getRangeAt(0) : undefined
  if (!range || !editor.contains(range.startContainer)) return null
  const before = document.createRange()
  before.selectNodeContents(editor)
  // A selection is measured by its start.
  before.setEnd(range.startContainer, range.startOffset)
  return before.toString().length
}

export function setCaretOffset(editor: Element, offset: number): void {
  const range = document.createRange()
  const texts = document.createTreeWalker(editor, NodeFilter.SHOW_TEXT)
  let left = offset
  let found: Node | undefined
  while (!found && texts.nextNode()) {
    const length = texts.currentNode.textContent?.length ?? 0
    // A caret between two nodes goes to the end of the earlier: in "abc" and "de", 3 ends "abc"
    // and 4 is 1 in "de".
    if (left <= length) found = texts.currentNode
    else left -= length
  }
  if (found) range.setStart(found, Math.max(0, left))
  else range.selectNodeContents(editor)
  // An offset beyond all texts puts the caret at the editor's end.
  range.collapse(found !== undefined)
  getSelection()?.removeAllRanges()
  getSelection()?.addRange(range)
}

export function caretToSegment(editor: Element, segments: ScriptSegment[]): SegmentCaret | null {
  let left = getCaretOffset(editor)
  if (left === null) return null
  let last: SegmentCaret = { segmentIndex: 0, charOffset: 0 }
  for (const [segmentIndex, segment] of segments.entries()) {
    if (segment.type !== 'text') continue
    // Breaks take no characters: with "abc", a break and "de", 4 gives segment 2, offset 1.
    if (left <= segment.value.length) return { segmentIndex, charOffset: left }
    left -= segment.value.length
    last = { segmentIndex, charOffset: segment.value.length }
  }
  return last
}
