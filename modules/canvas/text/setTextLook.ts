import { flushSync } from 'react-dom'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { DesignStore } from '~/modules/canvas/document/designStore'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { canChangeAny } from '~/modules/canvas/editor/permissions/changeableIds'
import { fittedSize } from '~/shared/drawing/elements/text/fittedHeight'
import { normalizeStyleSpans, wrapRangeInStyleSpan } from '~/shared/drawing/elements/text/styleSpans'
import { blockLines, hasList } from '~/shared/drawing/elements/text/textLinesField'
import { decorationsOf, isStyleKey, stylesOf, textPatch } from './textPatch'
import { rangeOf, spanOf, type TextSpan } from '~/shared/drawing/elements/text/textPlaces'
import { activeText, markedRange, savedTextRange, selectionCoversWholeText } from './textSelection'

type Editor = Pick<CanvasEditor, 'design' | 'view'>
/** `start` is the text as it was before a value was dragged. */
export type Look = (element: CanvasElement, start: CanvasElement) => ElementPatch

/** Texts with their pages: another page may be open by now. */
function byPage({ pages }: DesignStore, ids: string[]): { pageId: string; ids: string[] }[] {
  const wanted = new Set(ids)
  return pages.get().flatMap(({ id: pageId, elements }) => {
    const own = elements.filter(({ id }) => wanted.has(id)).map(({ id }) => id)
    return own.length > 0 ? [{ pageId, ids: own }] : []
  })
}

/** Makes the boxes of texts fit their lines as they are now, within the step that is being made. */
export function fitTexts({ design, view }: Editor, ids: string[]): void {
  const { store } = design
  for (const page of byPage(store, ids)) {
    const sizes = new Map<string, ElementPatch>()
    for (const id of page.ids) {
      const element = store.find(id)
      const size = element
        ? fittedSize(element, view.preview.nodeOf(id), design.may(id, 'resize'), store.page(page.pageId))
        : {}
      if (Object.keys(size).length > 0) sizes.set(id, size)
    }
    const fit = ({ id }: CanvasElement) => sizes.get(id)
    if (sizes.size > 0) design.runLive(updateElements(store, page.pageId, [...sizes.keys()], fit))
  }
}

/** Before a change by a menu or a button, so that one undo within the text takes it back. */
export const beforeFormat = 'canvas-before-format'

/**
 * Texts as they were before a value was dragged: what their words had of their own is compared with that, and not with what
 * the value was on its way.
 */
const started = new WeakMap<DesignStore, Map<string, CanvasElement>>()

/** A line of the whole box is drawn through all words. To end it for some, the words have to carry it themselves. */
function carryLineOfBox(
  { store, runLive }: OpenDesign,
  { id, textDecoration }: CanvasElement,
  root: HTMLElement,
): void {
  const all = document.createRange()
  all.selectNodeContents(root)
  wrapRangeInStyleSpan(all, ({ textDecorationLine: own }) => ({
    'text-decoration-line': [...new Set([...decorationsOf(textDecoration), ...decorationsOf(own)])].join(' '),
  }))
  for (const { pageId, ids } of byPage(store, [id]))
    flushSync(() => runLive(updateElements(store, pageId, ids, { textDecoration: undefined })))
}

/** The paragraphs in which words are marked get lines of another height. False where these are all. */
function setLinesOfMarked(root: HTMLElement, place: TextSpan, lineHeight: number | undefined): boolean {
  const lines = blockLines(root)
  const marked = rangeOf(root, place)
  const wanted = lines.filter((line) => marked.intersectsNode(line))
  const isPart = wanted.length < lines.length
  if (isPart) for (const line of wanted) line.style.lineHeight = String(lineHeight)
  return isPart
}

function setWords(root: HTMLElement, range: Range, element: CanvasElement, look: Look): void {
  wrapRangeInStyleSpan(range, (now) => {
    const words = {
      ...element,
      fontSize: Number.parseFloat(now.fontSize) || element.fontSize,
      fontWeight: now.fontWeight,
      fontStyle: now.fontStyle,
      fill: now.color,
      textDecoration: now.textDecorationLine,
    }
    return stylesOf(look(words, words))
  })
  normalizeStyleSpans(root)
}

/** Gives the marked words a look of their own. False where none are marked, or the look is one of whole texts. */
function setLookOfMarked(design: OpenDesign, element: CanvasElement | undefined, look: Look, isGoingOn: boolean) {
  const [range, root] = [markedRange(), activeText()]
  if (!element || !range || !root) return false
  // In linked boxes the look goes along with the words.
  if (selectionCoversWholeText() && !element.textThreadId) return false
  const wanted = look(element, element)
  const isOfLines = 'lineHeight' in wanted && !Object.keys(wanted).some(isStyleKey)
  // Only a whole text is painted with a gradient.
  const isOfWords = Object.entries(wanted).every(([key, value]) => isStyleKey(key) && typeof value !== 'object')
  if (isOfLines ? hasList(root) : !isOfWords) return false
  // Words keep their look in the markup, of which the rules see only that it is written.
  if (!canChangeAny(design, [element], wanted)) return true
  const place = spanOf(root, range)
  if (!isGoingOn) root.dispatchEvent(new Event(beforeFormat))
  if ('textDecoration' in wanted && decorationsOf(element.textDecoration).length > 0)
    carryLineOfBox(design, element, root)
  const isPart = !isOfLines || setLinesOfMarked(root, place, wanted.lineHeight)
  if (!isOfLines) setWords(root, rangeOf(root, place), element, look)
  const marked = rangeOf(root, place)
  savedTextRange.set(marked)
  if (!isPart) return false
  if (document.activeElement === root) {
    getSelection()?.removeAllRanges()
    getSelection()?.addRange(marked.cloneRange())
  }
  root.dispatchEvent(new Event('input', { bubbles: true }))
  return true
}

/** A curve that has grown with its letters shrinks with them again while their size is dragged. */
const boxOf = ({ x, y, width, height }: CanvasElement): ElementPatch => ({ x, y, width, height })

/** These change no line. */
const colors = new Set(['fill', 'textBackgroundColor', 'textDecoration'])

/**
 * Gives the marked words a look, or else whole texts, and their boxes the height that follows from it, as one step of
 * undo. While a value is being dragged the step stays open until `settleTextLook`.
 */
export function setTextLook(editor: Editor, ids: string[], look: Look, isLive = false): void {
  const { store, state, runLive, settle } = editor.design
  const { editingId } = state.get()
  const before = isLive ? started.get(store) : undefined
  const start = before ?? new Map<string, CanvasElement>()
  if (isLive) started.set(store, start)
  else settleTextLook(editor)
  if (editingId && ids.includes(editingId) && setLookOfMarked(editor.design, store.find(editingId), look, !!before))
    return
  const isAllMarked = editingId !== undefined && selectionCoversWholeText()
  let isFitting = false
  const patch = (element: CanvasElement) => {
    const first = start.get(element.id) ?? element
    start.set(element.id, first)
    const next = look(element, first)
    isFitting ||= element.type === 'text' && Object.keys(next).some((key) => !colors.has(key))
    return { ...(first !== element && first.textPath && boxOf(first)), ...textPatch(first, next, isAllMarked) }
  }
  const changes = byPage(store, ids).map((page) => updateElements(store, page.pageId, page.ids, patch))
  const make = () => {
    for (const change of changes) runLive(change)
  }
  // The lines are measured where they stand.
  if (isFitting) flushSync(make)
  else make()
  if (isFitting) fitTexts(editor, ids)
  // While somebody writes, the look belongs to what is being written.
  if (!isLive && !editingId) settle()
}

/** Ends a value that was dragged: all of it is one step of undo. */
export function settleTextLook({ design }: Pick<Editor, 'design'>): void {
  started.delete(design.store)
  if (!design.state.get().editingId) design.settle()
}
