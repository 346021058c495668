import { newMeasure } from '~/shared/fonts/asOnPage'
import { breakLines, unbroken } from '~/packages/core/languages/breakLines'
import { scriptFamily } from '~/packages/core/documents/scriptFamily'
import { leastShare } from '~/packages/core/templates/rules/fittedSize'
import { type ClipTransform, type VideoClip, type VideoProject, wholePicture } from '~/modules/videos/model/film'

type Resolution = VideoProject['resolution']
/** The words of a clip in their lines, with the size of the letters and how much room all takes, in pixels of the film. */
export type WordLines = { lines: string[]; fontSize: number; width: number; height: number }

export const lineHeight = 1.2
/** A box that was pulled to the very width of its words keeps them in one line. */
const tolerance = 1.002
const mostKnown = 300

const known = new Map<string, WordLines>()
let context: CanvasRenderingContext2D | undefined

const listeners = new Set<() => void>()

/** Words may be of another width once their typeface has come; gives back how to stop. */
export function onWordsMeasured(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}
export function measureWordsAnew(): void {
  known.clear()
  for (const listener of listeners) listener()
}
if (typeof document !== 'undefined') document.fonts?.addEventListener('loadingdone', measureWordsAnew)

/** Each typeface with that of letters which it lacks, so that a text has the same ones for everybody and in files. */
export function familiesOfWords({ fontFamily = 'sans-serif' }: VideoClip): string {
  if (fontFamily.includes(scriptFamily)) return fontFamily
  const [first = '', ...others] = fontFamily.split(',')
  const isOfDevice = /^(?:(?:sans-)?serif|monospace|cursive|system-ui)$/.test(first.trim())
  const letters = `"${scriptFamily}"`
  return [...(isOfDevice ? [letters, first] : [first, letters]), ...others].join()
}

export const fontOfWords = (clip: VideoClip, size: number): string =>
  `${clip.fontStyle ?? 'normal'} ${clip.fontWeight ?? '600'} ${size}px ${familiesOfWords(clip)}`

/**
 * Some typefaces have other letters for headlines than for small print, and browsers choose by the size in which they draw. Words
 * keep those of their own size, however large the film is shown or written.
 */
export const sizeOfLetters = (fontSize = 48): string => `"opsz" ${fontSize}`

/** Words at one size, and whether each of them stands on one line. */
function layOut(clip: VideoClip, text: string, fontSize: number, room: number): WordLines & { isWhole: boolean } {
  context ??= newMeasure()
  Object.assign(context, { font: fontOfWords(clip, fontSize), textRendering: 'geometricPrecision' })
  const widthOf = (words: string) => context?.measureText(words).width ?? 0
  const lines = breakLines(text, room, widthOf)
  const isWhole = text.split('\n').every((line) => unbroken(line).every((word) => widthOf(word.trimEnd()) <= room))
  return {
    lines,
    fontSize,
    width: Math.max(...lines.map(widthOf)),
    height: lines.length * fontSize * lineHeight,
    isWhole,
  }
}

/** Words that were put in the place of others become smaller until they are whole and have room there. */
function fitted(clip: VideoClip, most: number, room: number): WordLines {
  const { text = '', fontSize = 48, wordsBefore } = clip
  const whole = layOut(clip, text, fontSize, room)
  if (wordsBefore === undefined) return whole
  const height = Math.max(most, layOut(clip, wordsBefore, fontSize, room).height)
  const fits = (words: typeof whole) => words.isWhole && words.height <= height + 1
  let found = whole
  for (let share = 0.95; !fits(found) && share >= leastShare; share -= 0.05)
    found = layOut(clip, text, Math.round(fontSize * share), room)
  return found
}

/** The lines of a text, which are the same on the page, in small pictures and in files. */
export function linesOfWords(clip: VideoClip, resolution: Resolution): WordLines {
  const { text = '', fontSize = 48, wordWrap, transform = wholePicture, wordsBefore } = clip
  // A text without a width of its own has that of the picture.
  const share = wordWrap ? transform.width / 100 : 1 / Math.max(1, transform.scaleX)
  const room = share * resolution.width
  const most = (transform.height / 100) * resolution.height
  const key = JSON.stringify([fontOfWords(clip, fontSize), room, text, wordsBefore, wordsBefore && most])
  const before = known.get(key)
  if (before) return before
  const found = fitted(clip, most, room * tolerance)
  if (known.size >= mostKnown) known.clear()
  known.set(key, found)
  return found
}

const sides = { left: 0, center: 0.5, right: 1 }

/** Where a clip is seen in the picture: a text is as high as its lines. */
export function seenPlace(clip: VideoClip, resolution: Resolution): ClipTransform {
  const place = clip.transform ?? wholePicture
  if (clip.type !== 'text') return place
  const words = linesOfWords(clip, resolution)
  const width = clip.wordWrap ? place.width : (words.width / resolution.width) * 100
  const height = (words.height / resolution.height) * 100
  const x = place.x + (place.width - width) * sides[clip.textAlign ?? 'center']
  return { ...place, x, y: place.y + (place.height - height) / 2, width, height }
}
