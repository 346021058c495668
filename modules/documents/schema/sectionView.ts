import type { Editor, NodeViewRenderer } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { AllSelection } from '@tiptap/pm/state'
import { Decoration, DecorationSet, type EditorView } from '@tiptap/pm/view'
import { drawnElement } from './drawnElement'

/** More than any screen shows at once, in positions. */
const firstLook = 10_000
/** So many changed blocks are drawn at once, even where nobody looks. */
const few = 40
/** So many pieces out of view are drawn between two frames. */
const atOnce = 3

/** A long text on the screen: what somebody looks at is drawn first, and the rest piece by piece after it. */
type Drawing = {
  isBeginning: boolean
  /** Pieces that show nothing yet, or what stood there before. */
  late: Set<HTMLElement>
  /** Those that are being drawn at this moment. */
  due: Set<HTMLElement>
  /** What is known to be out of view. */
  unseen: WeakSet<Element>
  watcher?: IntersectionObserver
  timer: number
}

const drawings = new WeakMap<Editor, Drawing>()

const drawWhole = drawnElement('section')

/** What the framework knows of an element. It draws the text of a piece only where there is a place for it. */
type Described = { pmViewDesc?: { contentDOM: HTMLElement | null } }
const describedBy = (element: HTMLElement) => (element as HTMLElement & Described).pmViewDesc

/** A change of the whole text is seen at once where somebody looks, and elsewhere a moment later. */
function canWait({ unseen }: Drawing, view: EditorView, element: HTMLElement, at: number, now: Node, next: Node) {
  // Until pages are measured nobody knows how much room it takes.
  if (now === next || !unseen.has(element) || !element.style.containIntrinsicBlockSize) return false
  const { anchor, head } = view.state.selection
  // The browser needs to find the caret.
  if ([anchor, head].some((place) => place > at && place < at + next.nodeSize)) return false
  const known = new Set(now.children)
  return next.children.filter((block) => !known.has(block)).length > few
}

export const drawSection: NodeViewRenderer = (props) => {
  const { editor, view, getPos } = props
  const drawing = drawings.get(editor)
  const drawn = drawWhole(props)
  const { dom } = drawn
  if (!drawing || !(dom instanceof HTMLElement)) return drawn
  const { late, due } = drawing
  let { node } = props
  drawing.watcher?.observe(dom)
  const isLater = drawing.isBeginning && (getPos() ?? 0) > firstLook
  const wait = () => {
    late.add(dom)
    drawLater(editor, drawing)
  }
  if (isLater) wait()
  return {
    ...drawn,
    contentDOM: isLater ? null : dom,
    update(next) {
      const described = describedBy(dom)
      if (!described || !next.sameMarkup(node)) return false
      if (due.has(dom)) {
        late.delete(dom)
        described.contentDOM = dom
        dom.removeAttribute('contenteditable')
      } else if (!late.has(dom) && canWait(drawing, view, dom, getPos() ?? 0, node, next)) {
        described.contentDOM = null
        wait()
      }
      node = next
      return true
    },
    destroy: () => void late.delete(dom),
  }
}

function draw({ view, state: { doc } }: Editor, { due }: Drawing, pieces: Iterable<HTMLElement>): void {
  for (const piece of pieces) due.add(piece)
  const left: Decoration[] = []
  doc.forEach((piece, at) => {
    const element = view.nodeDOM(at)
    if (element instanceof HTMLElement && due.has(element)) left.push(Decoration.node(at, at + piece.nodeSize, {}))
  })
  // The framework looks at a piece as soon as anything else is to be seen of it.
  view.setProps({ decorations: () => DecorationSet.create(doc, left) })
  due.clear()
  view.setProps({ decorations: undefined })
}

/** Some pieces after the other, between which the page answers. */
function drawLater(editor: Editor, drawing: Drawing): void {
  if (drawing.timer) return
  drawing.timer = requestAnimationFrame(() =>
    setTimeout(() => {
      drawing.timer = 0
      if (drawings.get(editor) !== drawing) return
      const next = [...drawing.late].slice(0, atOnce)
      // What somebody writes with the help of the system would be cut off.
      if (next.length > 0 && !editor.view.composing) draw(editor, drawing, next)
      if (drawing.late.size > 0) drawLater(editor, drawing)
      else if (editor.storage.pageBreakSpacer?.enabled) editor.storage.pageBreakSpacer.plan(true)
    }),
  )
}

/** Whether somebody has the text on the screen, and would notice that it does not answer. */
export const isWatched = (editor: Editor): boolean => drawings.has(editor)

/** Whether all of the text is drawn as it stands now. */
export const isDrawn = (editor: Editor): boolean => !drawings.get(editor)?.late.size

/** Draws at once what would come a moment later. */
export function drawRest(editor: Editor): void {
  const drawing = drawings.get(editor)
  if (drawing?.late.size) draw(editor, drawing, drawing.late)
}

/** For whoever is led to a position. */
export function drawAt(editor: Editor, position: number): void {
  const drawing = drawings.get(editor)
  if (!drawing?.late.size) return
  const place = editor.state.doc.resolve(position)
  const element = editor.view.nodeDOM(place.depth > 0 ? place.before(1) : position)
  if (element instanceof HTMLElement && drawing.late.has(element)) draw(editor, drawing, [element])
}

/** Whoever takes back what was done to the whole text goes on seeing what they look at. */
export function staysInView(editor: Editor): boolean {
  const { selection } = editor.state
  if (selection instanceof AllSelection) return true
  drawAt(editor, selection.head)
  return false
}

function watch(editor: Editor, drawing: Drawing, place: HTMLElement): IntersectionObserver | undefined {
  if (!('IntersectionObserver' in window)) return undefined
  const { late, unseen } = drawing
  const look: IntersectionObserverCallback = (entries) => {
    const seen: HTMLElement[] = []
    for (const { target, isIntersecting } of entries) {
      if (!isIntersecting) unseen.add(target)
      else if (unseen.delete(target) && target instanceof HTMLElement && late.has(target)) seen.push(target)
    }
    if (seen.length > 0 && !editor.view.composing) draw(editor, drawing, seen)
  }
  return new IntersectionObserver(look, { root: place.closest('[data-editor-canvas]'), rootMargin: '100%' })
}

/**
 * Shows a text, at first only its beginning: one reads that before the rest is drawn. The text itself is whole from the start,
 * for all that reads or changes it.
 */
export function mountBeginning(editor: Editor, place: HTMLElement): () => void {
  const drawing: Drawing = {
    isBeginning: true,
    late: new Set(),
    due: new Set(),
    unseen: new WeakSet(),
    timer: 0,
  }
  drawing.watcher = watch(editor, drawing, place)
  drawings.set(editor, drawing)
  editor.mount(place)
  drawing.isBeginning = false
  return () => {
    drawings.delete(editor)
    cancelAnimationFrame(drawing.timer)
    drawing.watcher?.disconnect()
    editor.unmount()
  }
}
