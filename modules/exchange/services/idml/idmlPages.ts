/*
 * Reads a layout into pages and hands them over one at a time, each with the image elements that
 * still lack their picture. Styles, swatches and stories are read first, then the typefaces are
 * loaded, and only then are the spreads turned into elements, because placing words can depend on
 * how high they are. Each item goes to the page on which its middle lies; the items of a master
 * are read anew for every page that applies it and are put beneath the page's own. One text reader
 * serves the whole run and remembers which threads have begun, so the order in which pages are
 * read decides which box holds the text.
 */
import { loadTypeface } from '~/modules/exchange/services/importing/pdf/pdfTypeface'
import { childAt, childrenOf, type OfficePackage } from '~/modules/exchange/services/slides/officePackage'
import { blankPage } from '~/shared/drawing/page/blankPage'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { createBreather } from '~/shared/drawing/svg/inSlices'
import { type Box, boxAfter, identity, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'
import { boundsOf, matrixOf } from './idmlGeometry'
import { insetsOf, isItem, type ItemContext, middleOf, readItem, type WantedPicture } from './idmlItems'
import { facesOf, perPoint, readStory, type Story, textOfStory } from './idmlStory'
import { firstSaid, readStyles } from './idmlStyles'
import { readSwatches } from './idmlSwatches'

export type IdmlProgress = { stories: number; allStories: number; pictures: number; allPictures: number }

type Surroundings = {
  signal?: AbortSignal
  onCount: (progress: Partial<IdmlProgress>) => void
  /** How high the lines of a text are. */
  heightOf?: (text: CanvasElement) => number
  /**
   * A layout with more pages than this is refused as a whole before its first page is given out.
   */
  mostPages: number
}

/**
 * The wanted elements are the same objects as those within the page, at whatever depth of
 * grouping.
 */
export type IdmlPage = { page: DesignPage; wanted: WantedPicture[] }

/** The whole description of a layout; the other files hold its parts. */
const start = 'designmap.xml'

/**
 * The box is in the measure of the spread; items keep their order in the file, which is their
 * order from lowest to highest.
 */
type PlacedPage = { element: Element; box: Box; items: Element[] }

/** The pages of a spread with what lies on them. What lies beside all pages is left out. */
function pagesIn(spread: Element): PlacedPage[] {
  // Pages whose bounds are missing or have no area drop out here, together with the items that lie
  // on them alone.
  const pages = childrenOf(spread, 'Page').flatMap((element): PlacedPage[] => {
    const bounds = boundsOf(element.getAttribute('GeometricBounds'))
    if (!bounds) return []
    const matrix = matrixOf(element)
    const corner = { ...matrix, e: matrix.e + bounds.x, f: matrix.f + bounds.y }
    return [{ element, box: boxAfter(corner, bounds.width, bounds.height), items: [] }]
  })
  for (const item of Array.from(spread.children).filter(isItem)) {
    // An item belongs to one page, chosen by its middle with one point of tolerance. Where it lies
    // on the fold between two pages, the first of them gets it.
    const middle = middleOf(item)
    const page =
      middle &&
      pages.find(
        ({ box }) =>
          middle.x >= box.x - 1 &&
          middle.x <= box.x + box.width + 1 &&
          middle.y >= box.y - 1 &&
          middle.y <= box.y + box.height + 1,
      )
    page?.items.push(item)
  }
  return pages
}

/** From a spread, in points, to a page, in pixels. */
const ontoPage = ({ x, y }: Box): Matrix =>
  multiply({ ...identity, a: perPoint, d: perPoint }, { ...identity, e: -x, f: -y })

type Thread = { id: string; place: number }

/** Frames through which one story runs know their place in it. */
function threadsOf(spreads: Element[]): Map<string, Thread> {
  // Frames of all spreads are gathered before any thread is followed, since a story may run from
  // one spread to the next. Frames within groups are found as well.
  const frames = new Map(
    spreads.flatMap((spread) =>
      Array.from(spread.getElementsByTagName('TextFrame'), (frame): [string, Element] => [
        frame.getAttribute('Self') ?? '',
        frame,
      ]),
    ),
  )
  const threads = new Map<string, Thread>()
  for (const frame of frames.values()) {
    // A frame whose predecessor is known is not a beginning; it gets its place when its thread is
    // walked from the start. A ring of frames without a beginning gets no thread, and the text
    // reader then treats each of its frames by itself.
    if (frames.has(frame.getAttribute('PreviousTextFrame') ?? '')) continue
    const id = crypto.randomUUID()
    let next: Element | undefined = frame
    for (let place = 0; next; place++) {
      const self = next.getAttribute('Self') ?? ''
      // A damaged file could lead in a circle.
      if (threads.has(self)) break
      // All frames of a walk share one id, with places 0, 1, 2 and so on in reading order.
      threads.set(self, { id, place })
      next = frames.get(next.getAttribute('NextTextFrame') ?? '')
    }
  }
  return threads
}

/**
 * Both the limit of columns in a frame and the step between frames in the order of a thread.
 * Column 1 of the frame at place 2 gets 2 * 40 + 1 = 81; as columns stop at 39, the numbers of two
 * frames cannot meet.
 */
const mostColumns = 40

type Reader = Pick<ItemContext, 'stylesOf'> &
  Pick<Surroundings, 'heightOf'> & { stories: Map<string, Story>; threads: Map<string, Thread> }

/** The texts of frames. A story stands whole in one of its boxes, and runs through all of them later. */
function textReader({ stories, threads, stylesOf, heightOf }: Reader) {
  /** Words in the middle or at the bottom of a frame: the box is as high as they are. */
  const settled = (text: Partial<CanvasElement>, settings: Element[]): Partial<CanvasElement> => {
    // Without a way to measure, or with the words at the top, the box stays as high as the frame.
    // Otherwise it shrinks to its lines and moves down: lines of 100 in a height of 300 leave 200
    // free, so the box moves by 100 for the middle and by 200 for the bottom. Text that is too
    // high is left alone.
    const place = firstSaid(settings, 'VerticalJustification')
    if (!heightOf || (place !== 'CenterAlign' && place !== 'BottomAlign')) return text
    const { y = 0, height = 0 } = text
    const lines = heightOf({ id: '', type: 'text', ...text })
    const free = height - lines
    return free > 0 ? { ...text, y: y + (place === 'CenterAlign' ? free / 2 : free), height: lines } : text
  }
  // Lives as long as the reader and is shared by all pages. A new reader for each page would
  // repeat a story in every page through which it runs.
  const begun = new Set<string>()
  return (page: string, isMaster: boolean) =>
    (frame: Element, box: Box): Partial<CanvasElement>[] => {
      const story = stories.get(frame.getAttribute('ParentStory') ?? '')
      // The page is needed because the mark for the page number is replaced by its name.
      const text = story && textOfStory(story, page)
      if (!text?.text?.trim()) return []
      const styles = stylesOf(frame.getAttribute('AppliedObjectStyle') ?? undefined)
      // The frame's own preferences come first, then those of its styles.
      const settings = [frame, ...styles].flatMap((element) => childAt(element, 'TextFramePreference') ?? [])
      const [top, left, bottom, right] = insetsOf(settings)
      // Something that is no number, or zero, counts as one column.
      const count = Math.min(mostColumns, Math.max(1, Number(firstSaid(settings, 'TextColumnCount') ?? 1) || 1))
      const gutter = Number.parseFloat(firstSaid(settings, 'TextColumnGutter') ?? '12') * perPoint
      // The gutters lie only between columns. A frame 416 wide with two columns, no insets and a
      // gutter of 12 points, which is 16 pixels, has columns of (416 - 16) / 2 = 200, and the
      // second begins at 216.
      const width = Math.max(1, (box.width - left - right - gutter * (count - 1)) / count)
      const height = Math.max(1, box.height - top - bottom)
      const thread = threads.get(frame.getAttribute('Self') ?? '')
      // Columns are linked boxes too, so a frame with several of them is a thread even without
      // neighbours. The value "n" counts as no neighbour.
      const isLinked =
        count > 1 ||
        [frame.getAttribute('PreviousTextFrame'), frame.getAttribute('NextTextFrame')].some((one) => one && one !== 'n')
      // A master is read once for each page that applies it. A fresh id each time gives each of
      // those pages the whole text; with the shared id only the first page would show it.
      const threadId = isMaster || !thread ? crypto.randomUUID() : thread.id
      return Array.from({ length: count }, (_, column) => {
        const size = { x: left + column * (width + gutter), y: top, width, height }
        // Only boxes that stand alone are moved to the middle or the bottom, since the height of a
        // linked box depends on how the text runs through it.
        if (!isLinked) return settled({ ...text, ...size }, settings)
        // The first box that is reached takes the whole story. The later ones keep its look but
        // hold an empty text and no rich text, otherwise the words would appear twice.
        const isFirst = !begun.has(threadId)
        begun.add(threadId)
        const place = (isMaster || !thread ? 0 : thread.place * mostColumns) + column
        const { text: _text, richText: _richText, ...look } = text
        return { ...(isFirst ? text : { ...look, text: '' }), ...size, textThreadId: threadId, textThreadOrder: place }
      })
    }
}

/** Reads the pages of a layout. Its pictures are found later: each frame that has one is among the wanted. */
export async function* readIdmlPages(
  source: OfficePackage,
  { signal, onCount, heightOf, mostPages }: Surroundings,
): AsyncGenerator<IdmlPage> {
  // As in every generator, nothing below runs until the first page is asked for, so the errors for
  // a wrong or too long layout also surface only then.
  const map = source.xml(start)
  const partsOf = (name: string) =>
    childrenOf(map, name).flatMap((part) => source.xml(part.getAttribute('src') ?? '') ?? [])
  if (map?.localName !== 'Document') throw new Error('This is no layout')
  const breathe = createBreather(signal)
  const stylesOf = readStyles(partsOf('Styles')[0])
  const swatches = readSwatches(partsOf('Graphic')[0])
  const hidden = new Set(
    childrenOf(map, 'Layer').flatMap((layer) =>
      layer.getAttribute('Visible') === 'false' ? [layer.getAttribute('Self')] : [],
    ),
  )

  const stories = new Map<string, Story>()
  const storyParts = childrenOf(map, 'Story')
  for (const part of storyParts) {
    // A part that has no story inside is passed over and not counted, so the number read can stay
    // below the number of all.
    const root = childAt(source.xml(part.getAttribute('src') ?? ''), 'Story')
    if (root) stories.set(root.getAttribute('Self') ?? '', readStory(root, { stylesOf, swatches }))
    onCount({ stories: stories.size, allStories: storyParts.length })
    await breathe()
  }
  // Runs share typefaces, so equal ones are reduced to one by their written form before loading.
  const faces = new Map([...stories.values()].flatMap(facesOf).map((face) => [JSON.stringify(face), face]))
  // This must be done before the first page is read, because the heights of texts are asked for
  // while elements are built.
  await Promise.all(Array.from(faces.values(), loadTypeface))
  // Loading can take a while; a call stopped in the meantime ends here.
  signal?.throwIfAborted()

  const spreadsIn = (name: string) => partsOf(name).flatMap((part) => childrenOf(part, name))
  // Masters are sorted onto their pages once, but turned into elements only when a page applies
  // them, as the result depends on that page.
  const masters = new Map(
    spreadsIn('MasterSpread').map((spread) => [spread.getAttribute('Self') ?? '', pagesIn(spread)]),
  )
  const spreads = spreadsIn('Spread')
  // The pages are counted before any is built, so the refusal comes without half a result.
  const count = spreads.reduce((sum, spread) => sum + childrenOf(spread, 'Page').length, 0)
  if (!count) throw new Error('There are no pages in this layout')
  if (count > mostPages) throw new TooManyPages()
  const allPictures = spreads.reduce((sum, spread) => sum + spread.getElementsByTagName('Link').length, 0)
  onCount({ pictures: 0, allPictures })
  const read = textReader({ stories, threads: threadsOf(spreads), stylesOf, heightOf })

  let number = 0
  for (const spread of spreads) {
    for (const { element, box, items } of pagesIn(spread)) {
      number += 1
      const name = element.getAttribute('Name') || String(number)
      // A new list for each page, filled by readItem while the elements below are made.
      const wanted: WantedPicture[] = []
      const context = { swatches, stylesOf, wanted, isHidden: (layer: string | null) => hidden.has(layer) }
      // With master pages beginning at -612 and 0, a page at 0 takes the second. Where none begins
      // within one point, the last page of the master serves, and a page without a known master
      // gets nothing beneath it.
      const ofMaster = masters.get(element.getAttribute('AppliedMaster') ?? '') ?? []
      // Left and right pages follow the page of the master on their side.
      const master = ofMaster.find((one) => Math.abs(one.box.x - box.x) < 1) ?? ofMaster.at(-1)
      // Items of the master that the page names here are skipped; its own items stand in for them.
      const replaced = new Set((element.getAttribute('OverrideList') ?? '').split(/\s+/))
      const below = (master?.items ?? []).filter((item) => !replaced.has(item.getAttribute('Self') ?? ''))
      // The list runs from the lowest to the highest, so the master comes first. Its items are
      // measured from the corner of the master's page, which puts them at the same distance from
      // the corner of this one.
      const elements = [
        ...below.flatMap((item) =>
          readItem(item, ontoPage(master?.box ?? box), { ...context, textOf: read(name, true) }),
        ),
        ...items.flatMap((item) => readItem(item, ontoPage(box), { ...context, textOf: read(name, false) })),
      ]
      // From points to whole pixels: 612 by 792 becomes 816 by 1056.
      const size = { width: Math.round(box.width * perPoint), height: Math.round(box.height * perPoint) }
      // The next page is built only when the caller asks for it, so no more than one is in the
      // making at a time.
      yield { page: { ...blankPage(size, name), elements }, wanted }
      await breathe()
    }
  }
}

/** More than a design could hold. */
export class TooManyPages extends Error {
  override name = 'TooManyPages'
}
