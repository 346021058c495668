import { flushSync } from 'react-dom'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import { threadFrames } from '~/modules/canvas/commands/threads'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { text } from '~/packages/core/text'
import { linesIn } from '~/shared/drawing/elements/text/textLinesField'
import { spanOf, textPlaces } from '~/shared/drawing/elements/text/textPlaces'
import { saveTextSelection } from './textSelection'

const writing = text('editor:history.write', 'Typing')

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

const steps: Record<string, 1 | -1> = {
  ...({ ArrowLeft: -1, ArrowUp: -1, Backspace: -1 } as const),
  ...({ ArrowRight: 1, ArrowDown: 1, Delete: 1 } as const),
}

function caretLine(): number {
  const range = getSelection()?.rangeCount ? getSelection()?.getRangeAt(0) : undefined
  const [rect] = range?.getClientRects() ?? []
  const { startContainer: node } = range ?? {}
  return rect?.top ?? (node instanceof Element ? node.getBoundingClientRect().top : 0)
}

const storyFields = [
  ...(['text', 'richText', 'content', 'listType', 'lineBullets', 'lineListTypes', 'lineIndentLevels'] as const),
  ...(['textThreadRest', 'textThreadContinues'] as const),
]

/** Keeps what the other boxes of a thread show now; the answer gives it back to them. */
export function rememberThread(design: OpenDesign, elementId: string): () => void {
  const { store, state } = design
  const others = threadFrames(store, store.find(elementId)).filter(({ id }) => id !== elementId)
  const words = new Map(
    others.map((frame): [string, ElementPatch] => [
      frame.id,
      Object.fromEntries(storyFields.map((field) => [field, frame[field]])),
    ]),
  )
  return () => {
    if (!words.size) return
    const change = updateElements(store, state.get().pageId, [...words.keys()], ({ id }) => words.get(id), writing)
    design.runLive(change)
  }
}

/** Makes one paragraph of the last one of a box and the first one of the next. */
function joinParagraphs(design: OpenDesign, former: CanvasElement, later: CanvasElement): void {
  const { store, state } = design
  // Browsers tell of a new selection a moment later.
  saveTextSelection()
  // Both are to flow anew.
  const join = ({ id, content }: CanvasElement): ElementPatch => ({
    content: Array.isArray(content) ? [...content] : content,
    ...(id === later.id && { textThreadContinues: true }),
  })
  design.runLive(updateElements(store, state.get().pageId, [former.id, later.id], join, writing))
}

/**
 * Arrow keys lead from the end of a box to the next one, and back; keys that delete go on there, too. Says whether the key
 * is done with.
 */
export function walkThread(design: OpenDesign, elementId: string, root: HTMLElement, key: KeyboardEvent): boolean {
  const step = steps[key.key]
  const selection = getSelection()
  if (!step || key.ctrlKey || key.metaKey || key.altKey || !selection?.rangeCount) return false
  const isDeleting = key.key === 'Backspace' || key.key === 'Delete'
  if (!selection.isCollapsed && (isDeleting || !key.shiftKey)) return false
  const frames = threadFrames(design.store, design.store.find(elementId))
  const place = frames.findIndex(({ id }) => id === elementId)
  const [own, target] = [frames[place], frames[place + step]]
  if (!own || !target) return false
  const jump = () => jumpToThreadFrame(design, target.id, step === 1 ? 0 : Infinity)
  const { start } = spanOf(root, selection.getRangeAt(0))
  if (isDeleting || key.key === 'ArrowLeft' || key.key === 'ArrowRight') {
    if (start !== (step === 1 ? lengthOf(root) : 0)) return false
    // The sign of a list goes first.
    if (key.key === 'Backspace' && linesIn(root)[0]?.dataset.list) return false
    const [former, later] = step === 1 ? [own, target] : [target, own]
    const isBetweenParagraphs = isDeleting && !later.textThreadContinues
    // The field of the other box has the focus from here on.
    if (!isBetweenParagraphs || step === -1) flushSync(jump)
    if (isBetweenParagraphs) joinParagraphs(design, former, later)
    else if (isDeleting) document.execCommand(step === 1 ? 'forwardDelete' : 'delete')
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
