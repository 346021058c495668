import { threadFrames } from '~/modules/canvas/commands/threads'
import type { CanvasElement } from '~/modules/create/services/page/element'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { spanOf, textPlaces } from './textPlaces'

/** Goes on writing in another box of a thread, behind so many letters. */
export function jumpToThreadFrame(design: OpenDesign, elementId: string, caret: number): void {
  design.update({ selectedIds: [elementId], editingId: elementId, caret })
}

export const lengthOf = (root: Node): number => {
  const last = textPlaces(root).at(-1)
  return last ? last.start + last.length : 0
}

/** Words that went on to the next box take the caret along: it stands so far behind the end of this one. */
export function followWords(design: OpenDesign, { id, textThreadId }: CanvasElement, beyond: number): boolean {
  if (beyond <= 0 || !textThreadId) return false
  const frames = threadFrames(design.store, design.store.find(id))
  const next = frames[frames.findIndex((frame) => frame.id === id) + 1]
  // A new paragraph begins with a sign of its own.
  if (next) jumpToThreadFrame(design, next.id, Math.max(0, beyond - (next.textThreadContinues ? 0 : 1)))
  return !!next
}

const steps: Record<string, 1 | -1> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 }

function caretLine(): number {
  const range = getSelection()?.rangeCount ? getSelection()?.getRangeAt(0) : undefined
  const [rect] = range?.getClientRects() ?? []
  const { startContainer: node } = range ?? {}
  return rect?.top ?? (node instanceof Element ? node.getBoundingClientRect().top : 0)
}

/** Arrow keys lead from the end of a box to the next one, and back. Says whether the key is done with. */
export function walkThread(design: OpenDesign, elementId: string, root: HTMLElement, key: KeyboardEvent): boolean {
  const step = steps[key.key]
  const selection = getSelection()
  if (!step || key.ctrlKey || key.metaKey || key.altKey || !selection?.rangeCount) return false
  if (!selection.isCollapsed && !key.shiftKey) return false
  const frames = threadFrames(design.store, design.store.find(elementId))
  const target = frames[frames.findIndex(({ id }) => id === elementId) + step]
  if (!target) return false
  const jump = () => jumpToThreadFrame(design, target.id, step === 1 ? 0 : Infinity)
  const { start } = spanOf(root, selection.getRangeAt(0))
  if (key.key === 'ArrowLeft' || key.key === 'ArrowRight') {
    if (start !== (step === 1 ? lengthOf(root) : 0)) return false
    jump()
    return true
  }
  // The browser knows best where the next line is: where it finds none, the caret stays.
  const line = caretLine()
  const { anchorNode, anchorOffset } = selection
  requestAnimationFrame(() => {
    const now = getSelection()
    const isSame = now?.anchorNode === anchorNode && now.anchorOffset === anchorOffset
    if (isSame && Math.abs(caretLine() - line) <= 1) jump()
  })
  return false
}
