import { type Editor, Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { Plugin, PluginKey } from '@tiptap/pm/state'
import { TableMap } from '@tiptap/pm/tables'
import { Decoration, DecorationSet, type EditorView } from '@tiptap/pm/view'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { type DocumentPageSettings, defaultPageSettings } from '~/shared/writing/document/pageSettings'
import { listingOfLine } from '~/modules/documents/schema/references/listing'
import { isDrawn, isWatched } from '~/modules/documents/schema/sectionView'
import { type MeasuredParts, partsOf } from './measureParts'
import { followPages, type PlacedNote, placeNotes } from './placeNotes'
import { type PageGeometry, pageGeometry } from './pageGeometry'
import { type SectionPages, sectionPages, type Sheet, sheetsOf } from './sectionPages'
import { type PageBreak, type PagePart, planPages } from './pagePlan'

/** How the text lies on its pages. */
export type Pages = { count: number; breaks: PageBreak[]; sheets: Sheet[] }

type Spacers = {
  /** Whether the text is on pages at all; on a phone it runs on. */
  enabled: boolean
  /** Runs on as one text. Its pages are counted all the same. */
  isRunning: boolean
  /** Not all of the text has been measured since it changed. */
  isMeasuring: boolean
  contentAreaHeight: number
  deadZoneHeight: number
  settings: DocumentPageSettings
  pages: Observable<Pages>
  /** Looks at the text again: all of it when what it looks like has changed, not only what stands there. */
  plan: (isAll?: boolean) => void
}

declare module '@tiptap/core' {
  interface Storage {
    pageBreakSpacer: Spacers
  }
}

const key = new PluginKey<DecorationSet>('pageBreakSpacer')

/** In the form that its surroundings take. */
function drawSpacer(doc: Node, position: number, height: number): HTMLElement {
  const { parent } = doc.resolve(position)
  const isInTable = parent.type.name === 'table'
  const spacer = document.createElement(isInTable ? 'tr' : parent.isTextblock ? 'span' : 'div')
  spacer.setAttribute('data-page-spacer', '')
  spacer.contentEditable = 'false'
  spacer.ariaHidden = 'true'
  spacer.style.height = `${height}px`
  if (isInTable) spacer.append(Object.assign(document.createElement('td'), { colSpan: TableMap.get(parent).width }))
  return spacer
}

type ListingEnds = { position: number; style: string }

/** Pages that end within a listing, where nothing can be put: its lines make room themselves. */
function endsInListings(breaks: PageBreak[]): ListingEnds[] {
  const styles = new Map<number, string>()
  for (const { position: place, height } of breaks) {
    const { position, line } = listingOfLine(place)
    if (line > 0) styles.set(position, `${styles.get(position) ?? ''}--page-end-${line}: ${height.toFixed(1)}px;`)
  }
  return Array.from(styles, ([position, style]) => ({ position, style }))
}

const isBetweenBlocks = ({ position }: PageBreak) => Number.isInteger(position)

const spacersFor = (doc: Node, breaks: PageBreak[], notes: PlacedNote[]) =>
  DecorationSet.create(doc, [
    ...endsInListings(breaks).map(({ position, style }) =>
      Decoration.node(position, position + 1, { style }, { pageEnds: style }),
    ),
    ...notes.map(({ position, size, style, isFirst }) =>
      Decoration.node(
        position,
        position + size,
        { style, ...(isFirst && { class: 'is-first-note' }) },
        { note: style, isFirst },
      ),
    ),
    ...breaks.filter(isBetweenBlocks).map(({ position, height }) =>
      Decoration.widget(position, () => drawSpacer(doc, position, height), {
        key: `page ${height.toFixed(1)}`,
        height,
        side: -1,
        ignoreSelection: true,
      }),
    ),
  ])

const isSame = (spacers: DecorationSet, all: PageBreak[], notes: PlacedNote[]) => {
  const breaks = all.filter(isBetweenBlocks)
  const ends = endsInListings(all)
  const ended = spacers.find(undefined, undefined, ({ pageEnds }) => pageEnds !== undefined)
  const now = spacers.find(undefined, undefined, ({ height }) => height !== undefined)
  const placed = spacers.find(undefined, undefined, ({ note }) => note !== undefined)
  return (
    ended.length === ends.length &&
    ends.every(({ position, style }, at) => ended[at]?.from === position && ended[at].spec.pageEnds === style) &&
    placed.length === notes.length &&
    notes.every(
      ({ position, style, isFirst }, at) =>
        placed[at]?.from === position && placed[at].spec.note === style && placed[at].spec.isFirst === isFirst,
    ) &&
    now.length === breaks.length &&
    breaks.every(
      ({ position, height }, at) => now[at]?.from === position && Math.abs(now[at].spec.height - height) < 0.5,
    )
  )
}

/** A long text is drawn only where somebody looks. What is left out keeps its height. */
function keepHeights(view: EditorView, heights: number[]): void {
  if (heights.length < 2) return
  let position = 0
  for (const [index, section] of view.state.doc.children.entries()) {
    // The notes behind the text are drawn always: they stand on all pages.
    if (section.type.name !== 'section') return
    const element = view.nodeDOM(position)
    const size = `${Math.round((heights[index] ?? 0) * 10) / 10}px`
    if (element instanceof HTMLElement && element.style.containIntrinsicBlockSize !== size) {
      element.style.containIntrinsicBlockSize = size
      // The art of a cover reaches over the margins, where it would be cut off.
      element.style.contentVisibility = section.firstChild?.type.name === 'coverPage' ? 'visible' : 'auto'
    }
    position += section.nodeSize
  }
}

const isSameRoom = (one: PageGeometry, other: PageGeometry) =>
  one.width === other.width && one.left === other.left && one.right === other.right

/** The pages of each piece of the text. Pieces of one section share theirs. */
function roomsOf(doc: Node, settings: DocumentPageSettings): SectionPages[] {
  const rooms: SectionPages[] = []
  for (const [index, { type, attrs }] of doc.children.entries()) {
    if (type.name !== 'section') break
    rooms.push((attrs.continues && rooms.at(-1)) || sectionPages(settings, attrs, index))
  }
  return rooms
}

/** Gives sections with other pages their own margins, before anything in them is measured. */
function widenSections(view: EditorView, rooms: SectionPages[]): void {
  const width = Math.max(...rooms.map((room) => room.width))
  view.dom.style.width = `${width}px`
  let position = 0
  for (const [index, section] of view.state.doc.children.entries()) {
    const room = rooms[index]
    const element = view.nodeDOM(position)
    if (room && element instanceof HTMLElement) setMeasures(element, room, width)
    position += section.nodeSize
  }
}

function setMeasures({ style }: HTMLElement, { left, right, width, contentAreaHeight }: SectionPages, widest: number) {
  const measures = {
    '--page-left': `${left}px`,
    '--page-right': `${right}px`,
    '--page-height': `${contentAreaHeight}px`,
    '--page-inset': `${(widest - width) / 2}px`,
  }
  for (const [name, value] of Object.entries(measures))
    if (style.getPropertyValue(name) !== value) style.setProperty(name, value)
}

/** Pictures that do not know their size have no height before they are there, and pages behind them would end elsewhere. */
function askForPictures({ dom }: EditorView): void {
  for (const image of dom.querySelectorAll('img')) if (!image.style.aspectRatio) image.loading = 'eager'
}

/** What is as high as an element makes it. */
function around(view: EditorView, element: HTMLElement): Node[] {
  const place = view.state.doc.resolve(view.posAtDOM(element, 0))
  const within = Array.from({ length: place.depth }, (_, at) => place.node(at + 1))
  return [...within, place.nodeBefore, place.nodeAfter].filter((node) => node !== null)
}

/** So long a text is measured before the page answers again, in milliseconds. What was measured once is at hand the next time. */
const longestLook = 40

/** Puts the text on pages, by space wherever one ends. Most keys change none of it. */
export const PageBreakSpacer = Extension.create<object, Spacers>({
  name: 'pageBreakSpacer',
  addStorage: () => ({
    enabled: false,
    isRunning: false,
    isMeasuring: false,
    contentAreaHeight: 0,
    deadZoneHeight: 0,
    settings: defaultPageSettings,
    pages: createObservable<Pages>({ count: 1, breaks: [], sheets: [] }),
    plan: () => undefined,
  }),
  addProseMirrorPlugins() {
    const { storage, editor } = this
    return [
      new Plugin<DecorationSet>({
        key,
        state: {
          init: () => DecorationSet.empty,
          apply: (tr, spacers) => tr.getMeta(key) ?? (tr.docChanged ? spacers.map(tr.mapping, tr.doc) : spacers),
        },
        props: { decorations: (state) => key.getState(state) },
        view(view) {
          /** By the room that the text has. */
          let measured = new Map<string, MeasuredParts>()
          const measuredIn = ({ width, left, right, contentAreaHeight }: SectionPages) => {
            const room = `${width - left - right} × ${contentAreaHeight}`
            const known = measured.get(room) ?? new WeakMap()
            measured.set(room, known)
            return known
          }
          let frame = 0
          let looks = 0

          /** All parts with their heights; nothing while more of them have to be measured than can be at once. */
          function measureParts(rooms: SectionPages[]): PagePart[] | undefined {
            // Each look takes longer, so that there is a last one.
            const end = isWatched(editor) ? performance.now() + longestLook * (looks += 1) : Infinity
            const parts: PagePart[] = []
            for (const part of partsOf(view, measuredIn, rooms)) {
              if (performance.now() > end) return undefined
              parts.push(part)
            }
            looks = 0
            return parts
          }

          function plan(): void {
            frame = 0
            if (view.isDestroyed || view.composing) return
            const { enabled, isRunning } = storage
            storage.isMeasuring = enabled
            // Only what is drawn can be measured, and this is asked for again once all of it is.
            if (enabled && !isDrawn(editor)) return
            const rooms = enabled ? roomsOf(view.state.doc, storage.settings) : []
            if (enabled) widenSections(view, rooms)
            const { doc, tr } = view.state
            const heights: number[] = doc.children.map(() => 0)
            const breaks: PageBreak[] = []
            const parts = measureParts(rooms)
            if (!parts) return schedule()
            storage.isMeasuring = false
            const [first] = rooms
            if (first) {
              breaks.push(...planPages(parts, first))
              for (const { position, height } of [...parts, ...(isRunning ? [] : breaks)]) {
                const section = doc.resolve(Math.floor(position)).index(0)
                heights[section] = (heights[section] ?? 0) + height
              }
            }
            const sheets = first ? sheetsOf(first, breaks) : []
            const notes = first && !isRunning ? placeNotes(doc, { parts, breaks, sheets }) : []
            const drawn = isRunning ? [] : breaks
            if (!isSame(key.getState(view.state) ?? DecorationSet.empty, drawn, notes)) {
              view.dispatch(tr.setMeta(key, spacersFor(doc, drawn, notes)).setMeta('addToHistory', false))
            }
            if (enabled) keepHeights(view, heights)
            if (enabled) followPages(editor, breaks)
            storage.pages.set({ count: Math.max(1, sheets.length), breaks, sheets })
          }
          const schedule = () => void (frame ||= requestAnimationFrame(plan))
          storage.plan = (isAll = false) => {
            if (isAll) measured = new Map()
            if (isAll && storage.enabled && !storage.isRunning) askForPictures(view)
            schedule()
          }
          // Plugins that come later, as those for writing together, begin this anew: what was still to be measured is looked at again.
          if (storage.enabled) schedule()

          const listening = new AbortController()
          const { signal } = listening
          const measureAgain = () => storage.plan(true)
          document.fonts?.addEventListener('loadingdone', measureAgain, { signal })
          const measureLoaded = ({ target }: Event) => {
            // What is still to be drawn is measured after it.
            if (!(target instanceof HTMLElement) || target.style.aspectRatio || !isDrawn(editor)) return
            for (const known of measured.values()) for (const node of around(view, target)) known.delete(node)
            schedule()
          }
          view.dom.addEventListener('load', measureLoaded, { signal, capture: true })
          view.dom.addEventListener('compositionend', schedule, { signal })
          return {
            update: (_, before) => {
              if (before.doc !== view.state.doc) schedule()
            },
            destroy() {
              cancelAnimationFrame(frame)
              listening.abort()
            },
          }
        },
      }),
    ]
  },
})

/** Puts the text on these pages, or takes it off them. */
export function layOutPages({ storage }: Editor, settings: DocumentPageSettings | undefined, isRunning = false): void {
  const spacers = storage.pageBreakSpacer
  const geometry = settings && pageGeometry(settings)
  const isSameText = spacers.enabled && geometry && isSameRoom(geometry, pageGeometry(spacers.settings))
  spacers.enabled = geometry !== undefined
  spacers.isRunning = isRunning
  spacers.settings = settings ?? spacers.settings
  spacers.contentAreaHeight = geometry?.contentAreaHeight ?? 0
  spacers.deadZoneHeight = geometry?.deadZoneHeight ?? 0
  // Other words in a header make no line longer.
  spacers.plan(!isSameText)
}

/** Whether the text lies on its pages as it stands now, or is on none. */
export function isLaidOut(editor: Editor): boolean {
  const { enabled, isMeasuring } = editor.storage.pageBreakSpacer
  return !enabled || (!isMeasuring && isDrawn(editor))
}

/** The page on which a position lies, as the text stands now; 0 where the text is on no pages. */
export function createPageNumberLookup({ storage }: Editor): (position: number) => number {
  const { enabled, contentAreaHeight, pages } = storage.pageBreakSpacer
  if (!enabled || contentAreaHeight === 0) return () => 0
  const { breaks } = pages.get()
  return (position) => breaks.reduce((page, next) => (next.position <= position ? page + next.pages : page), 1)
}
