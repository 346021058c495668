import { fullSizeOf, leastShare } from '~/packages/core/templates/rules/fittedSize'
import { shareBefore } from '~/shared/drawing/elements/text/fittedHeight'
import { curveLength } from '~/shared/drawing/elements/text/fittedText'
import { isLabelled } from '~/shared/drawing/elements/text/isLabelled'
import { labelOf, labelPadding } from '~/shared/drawing/elements/text/LabelDrawing'
import { measureLine, measureLines } from '~/shared/drawing/elements/text/measureText'
import { scaledText } from '~/shared/drawing/elements/text/scaledText'
import { plainLines } from '~/shared/drawing/elements/text/textLines'
import { familyStack } from '~/shared/drawing/elements/text/textRunStyle'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { Box, CanvasElement } from '~/shared/drawing/page/element'
import { overlaps } from '~/shared/drawing/vectors/geometry'
import { withSize } from './layOutFrame'
import { createReach, isWithin } from './reach'
import { settleChange } from './settleChange'

/** Smaller differences come from rounding. */
const tolerance = 2
/** Beside words, so that they never break for a fraction of a pixel. */
const besideWords = 4
/** From full size down to the smallest. */
const steps = 8

const isText = ({ type }: CanvasElement) => type === 'text'
const isUnwrapped = ({ textResize, noWrap }: CanvasElement) => textResize === 'auto-width' || !!noWrap

let drawing: CanvasRenderingContext2D | null | undefined

const sizesIn = ({ richText = '' }: CanvasElement) =>
  (richText.match(/font-(?:size|family|weight)[^;"]*/g) ?? []).join()

/** Whether all words of a text have the size and the typeface of the whole. */
const isEven = (element: CanvasElement): boolean =>
  !sizesIn(element) &&
  (!Array.isArray(element.content) ||
    element.content.every((run) =>
      (['fontSize', 'fontFamily', 'fontWeight'] as const).every(
        (field) => run[field] === undefined || run[field] === element[field],
      ),
    ))

/** Whether a text surely stays on the one line that its box has: to lay it out takes long. */
function keepsItsLine(element: CanvasElement): boolean {
  const { text: written = '', width = 0, height = 0, fontSize = 16, lineHeight = 1.2, letterSpacing = 0 } = element
  const text = element.textTransform === 'uppercase' ? written.toLocaleUpperCase() : written
  if (!isText(element) || isUnwrapped(element) || element.textPath || element.listType) return false
  if (element.textBoxPadding || !isEven(element)) return false
  if (text.includes('\n') || height > 1.5 * fontSize * lineHeight || height < fontSize) return false
  drawing ??= document.createElement('canvas').getContext('2d')
  if (!drawing) return false
  drawing.font = `${element.fontWeight ?? 400} ${fontSize}px ${familyStack(element.fontFamily ?? 'Golos Text')}`
  const length = drawing.measureText(text).width + Math.max(0, letterSpacing) * fontSize * text.length
  return length < width * 0.9
}

/** As wide as its words need it. It stays at the side by which it is aligned. */
function withWidth(element: CanvasElement, needed: number): CanvasElement {
  const { width: old = 0, x = 0, textResize } = element
  const wanted = needed + besideWords
  const width = textResize === 'auto-width' ? wanted : Math.max(old, wanted)
  if (Math.abs(width - old) <= tolerance) return element
  return { ...element, width, x: x + (old - width) * shareBefore(element) }
}

type Laid = {
  element: CanvasElement
  /** Each word is whole, and none lies outside of a box that can't grow. */
  fits: boolean
}

/** A text in a box that is as high as its lines, where that may be, and as wide as its words, where it has to be. */
function laidOut(element: CanvasElement, mayWiden = isUnwrapped(element)): Laid {
  const { width = 0, height = 0 } = element
  if (isLabelled(element)) {
    const edges = 2 * labelPadding(element)
    const lines = measureLines({ ...labelOf(element), width: width - edges })
    return { element, fits: lines.width <= width - edges + 1 && lines.height <= height - edges + tolerance }
  }
  if (element.textPath) return { element, fits: measureLine(element) <= curveLength(element) }
  const natural = measureLines(element)
  // Nothing can be measured here.
  if (natural.height === 0) return { element, fits: true }
  const isWhole = natural.width <= width + 1
  const wide = mayWiden ? withWidth(element, natural.width) : element
  const lines = wide === element || isUnwrapped(element) ? natural : measureLines(wide)
  const fits = isWhole || mayWiden
  if (element.autoHeight === false) return { element: wide, fits: fits && lines.height <= height + tolerance }
  const isHigh = Math.abs(lines.height - height) > tolerance
  return { element: isHigh ? withSize(wide, wide.width ?? 0, lines.height) : wide, fits }
}

/** Whether a text is whole where it stands: no word is broken, none lies outside of its box, and none hangs over the edge. */
export function hasRoom(element: CanvasElement, box: Box, paper: Box | undefined): boolean {
  if (keepsItsLine(element)) {
    if (!paper || isWithin(box, paper)) return true
  } else if (!laidOut(element).fits) return false
  if (!paper || !isText(element) || element.rotation || isWithin(box, paper) || !overlaps(box, paper)) return true
  // A box may be wider than its words.
  const { longest, height } = measureLines(element)
  const width = Math.min(box.width, longest)
  return isWithin({ x: box.x + (box.width - width) * shareBefore(element), y: box.y, width, height }, paper)
}

/** A text with its letters at a share of their full size. */
function inSize(element: CanvasElement, share: number): CanvasElement {
  const [now, full] = [element.fontSize ?? 16, fullSizeOf(element)]
  if (now === full * share) return element
  const next = { ...element, ...scaledText(element, (full * share) / now) }
  return { ...next, fittedSize: share < 1 ? { from: full, to: next.fontSize } : undefined }
}

/** The largest size at which something fits; `isTooLong` where the smallest is too large as well. */
function largestFitting<Found>(at: (share: number) => { found: Found; fits: boolean }) {
  const shareOf = (step: number) => 1 - (step * (1 - leastShare)) / steps
  const whole = at(1)
  if (whole.fits) return { found: whole.found, isTooLong: false }
  const least = at(leastShare)
  if (!least.fits) return { found: least.found, isTooLong: true }
  let [low, high, best] = [1, steps - 1, least.found]
  while (low <= high) {
    const middle = Math.floor((low + high) / 2)
    const { found, fits } = at(shareOf(middle))
    if (fits) [best, high] = [found, middle - 1]
    else low = middle + 1
  }
  return { found: best, isTooLong: false }
}

/** A text by itself: its words are whole, in smaller letters where that is necessary, and its box is as high as its lines. */
export const withWholeWords = (element: CanvasElement): CanvasElement =>
  isText(element) && !element.textThreadId && !element.textPath
    ? largestFitting((share) => {
        const { element: found, fits } = laidOut(inSize(element, share))
        return { found, fits }
      }).found
    : element

/** Whether a text was made as small as letters become, and its words are broken all the same. */
export function isStillTooLong(text: CanvasElement): boolean {
  const { from, to } = text.fittedSize ?? { from: 0, to: 1 }
  return to === text.fontSize && to <= from * leastShare + 0.1 && !keepsItsLine(text) && !laidOut(text).fits
}

const looks = [
  ...(['fontFamily', 'fontSize', 'fontWeight', 'fontStyle', 'letterSpacing', 'lineHeight', 'textTransform'] as const),
  ...(['width', 'listType'] as const),
]

/** Whether the lines of a text may be others than before. */
function isRewritten(before: CanvasElement | undefined, after: CanvasElement): boolean {
  if (before === after || after.textThreadId || !(isText(after) || isLabelled(after))) return false
  if (!before || before.text !== after.text || looks.some((field) => before[field] !== after[field])) return true
  if (before.richText === after.richText) return false
  return sizesIn(before) !== sizesIn(after) || plainLines(before) !== plainLines(after)
}

/** A text whose words don't fit its place, however small. */
export type TooLong = { pageId: string; element: CanvasElement }
export type FittedPages = { pages: DesignPage[]; tooLong: TooLong[] }

type Former = Map<string, CanvasElement>

/** The box of a text as wide as its page has room on the side where its lines end, up to the margin that it keeps on the other. */
function widened(text: CanvasElement, page: DesignPage): CanvasElement | undefined {
  const { x = 0, width = 0, parentId, rotation, textAlign = 'left', autoHeight } = text
  const right = page.width - x - width
  if (!isText(text) || isUnwrapped(text) || text.textPath || autoHeight === false) return undefined
  if (parentId || rotation || page.isEndless || x < 0 || right < 0) return undefined
  const margin = Math.min(x, right)
  if (textAlign === 'right') return margin < x ? { ...text, x: margin, width: width + x - margin } : undefined
  return textAlign !== 'center' && margin < right ? { ...text, width: width + right - margin } : undefined
}

type Fitting = {
  /** For whoever may change the words of a text and not its place. */
  keepsWidth?: boolean
}

function fitPage(page: DesignPage, changed: CanvasElement[], former: Former, { keepsWidth }: Fitting) {
  const reaches = createReach(page)
  const tooLong: TooLong[] = []
  let fitted = page
  for (const { id } of changed.toSorted((one, other) => (one.y ?? 0) - (other.y ?? 0))) {
    const before = fitted
    const at = before.elements.findIndex((element) => element.id === id)
    const text = before.elements[at]
    if (!text || text.visible === false || !plainLines(text).trim()) continue
    if (text === inSize(text, 1) && keepsItsLine(text)) continue
    // Lines may have reached beyond their box before.
    let reached: number | undefined
    const isNoHigher = ({ height = 0, width }: CanvasElement) => {
      const old = former.get(id)
      reached ??= old ? measureLines(old).height : 0
      return width === old?.width && height <= reached + tolerance
    }
    const placed = ({ element, fits }: Laid) => {
      if (element === text) return { found: before, fits }
      const [next = before] = settleChange([before], [{ ...before, elements: before.elements.with(at, element) }])
      return { found: next, fits: fits && (!reaches(next) || isNoHigher(element)) }
    }
    const { found, isTooLong } = largestFitting((share) => {
      const sized = inSize(text, share)
      const first = placed(laidOut(sized))
      const wide = first.fits || keepsWidth ? undefined : widened(sized, page)
      const second = wide && placed(laidOut(wide))
      return second?.fits ? second : first
    })
    const mayWiden = isTooLong && !keepsWidth && isText(text) && !text.textPath
    const wider = mayWiden && placed(laidOut(inSize(text, leastShare), true))
    fitted = wider && wider.fits ? wider.found : found
    if (isTooLong && fitted === found) tooLong.push({ pageId: page.id, element: text })
  }
  return { page: fitted, tooLong }
}

/**
 * Looks whether new words fit where they stand, whoever has put them there. Words stay whole. A box grows as long as it reaches
 * nothing new, and in a layout its neighbours make way; beyond that the letters become smaller. What is too long even then is
 * named. Typefaces have to be there already.
 */
export function fitChangedTexts(before: DesignPage[], after: DesignPage[], fitting: Fitting = {}): FittedPages {
  const former: Former = new Map(
    before.flatMap(({ elements }) => elements.map((element) => [element.id, element] as const)),
  )
  const known = new Set(before)
  if (after.every((page) => known.has(page))) return { pages: after, tooLong: [] }
  const tooLong: TooLong[] = []
  const pages = settleChange(before, after).map((page, index) => {
    if (known.has(after[index]!)) return after[index]!
    const changed = page.elements.filter((element) => isRewritten(former.get(element.id), element))
    const fitted = fitPage(page, changed, former, fitting)
    tooLong.push(...fitted.tooLong)
    return fitted.page
  })
  return { pages, tooLong }
}
