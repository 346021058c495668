/*
 * Turns a text layer into text data with runs of style, and works out where the text stands in the
 * photo. Callers ask canWrite first, because psdTextToFrame takes only size, rotation and position
 * from the transform and would lose a slant or a mirroring. Typefaces keep the names that the file
 * gives them.
 */
import type { Layer, LayerTextData, TextStyle as PsdStyle, WarpStyle } from 'ag-psd'
import { hexOf } from '~/modules/photos/model/layerColors'
import type { StyleRun, TextData, TextWarp, WarpType } from '~/modules/photos/model/photoLayer'
import { ownRuns } from '~/modules/photos/importing/ownRuns'
import type { TextPlace } from '~/modules/photos/importing/placeTexts'
import { colorOf } from './psdColors'

/**
 * A style that is not listed leaves the text without a warp.
 */
const warps: Partial<Record<WarpStyle, WarpType>> = {
  arc: 'arc',
  arcLower: 'arc-lower',
  arcUpper: 'arc-upper',
  arch: 'arc',
  bulge: 'bulge',
  shellLower: 'shell-lower',
  shellUpper: 'shell-upper',
  flag: 'flag',
  wave: 'wave',
  fish: 'fish',
  rise: 'rise',
  fisheye: 'fisheye',
  inflate: 'inflate',
  squeeze: 'squeeze',
  twist: 'twist',
}

function warpOf({ warp }: LayerTextData): TextWarp | undefined {
  const type = warps[warp?.style ?? 'none']
  if (!warp || !type) return undefined
  const { value = 0, perspective = 0, perspectiveOther = 0 } = warp
  return { enabled: true, type, bend: value, distortH: perspective, distortV: perspectiveOther }
}

/**
 * The weight may show only in the name of the font, and any part of it counts: Semibold is bold
 * too.
 */
const isBold = ({ font, fauxBold }: PsdStyle) => fauxBold === true || /bold|black|heavy/i.test(font?.name ?? '')
const isItalic = ({ font, fauxItalic }: PsdStyle) => fauxItalic === true || /italic|oblique/i.test(font?.name ?? '')
const justified = { left: 'left', center: 'center', right: 'right' } as const

/** Begins a line within a paragraph. */
const softBreak = String.fromCharCode(3)

/** The words of a text layer in their looks, still under the names that the file has for their typefaces. */
export function psdTextToFrame(text: LayerTextData): { textData: TextData; place: TextPlace } {
  const [a = 1, b = 0, c = 0, d = 1, x = 0, y = 0] = text.transform ?? []
  // The second column of the transform stretches the height of the letters, so it sets the font
  // size: a 12 under a doubling becomes 24. A length of 0 falls back to 1.
  const scale = Math.hypot(c, d) || 1
  const runs = text.styleRuns?.length ? text.styleRuns : [{ length: text.text.length, style: {} }]
  // Each run only names what differs, so it is laid over the style of the whole text.
  const styles = runs.map(({ style }): PsdStyle => ({ ...text.style, ...style }))
  const [first = {}] = styles
  // Paragraphs and soft breaks both become plain line ends, and empty lines at the end are
  // dropped.
  const content = text.text.replaceAll(/\r\n?/g, '\n').replaceAll(softBreak, '\n').replace(/\n+$/, '')
  const lookOf = (style: PsdStyle) => ({
    bold: isBold(style),
    italic: isItalic(style),
    color: hexOf(colorOf(style.fillColor)) ?? '#000000',
    fontFamily: style.font?.name ?? 'Golos Text',
    fontSize: Math.round((style.fontSize ?? 12) * scale * 10) / 10,
  })
  let start = 0
  const parts = runs.flatMap(({ length }, at): StyleRun[] => {
    const from = start
    // Runs still count the dropped line ends, so they are cut at the end of the content. For "Hi"
    // with runs of 2 and 1, the second is empty and left out.
    start = Math.min(content.length, start + length)
    return start > from ? [{ start: from, end: start, ...lookOf(styles[at] ?? first) }] : []
  })
  const main = lookOf(first)
  const { leading, autoLeading = true, fontSize = 12, tracking = 0, fontCaps, underline, strikethrough } = first
  const justification = { ...text.paragraphStyle, ...text.paragraphStyleRuns?.[0]?.style }.justification ?? 'left'
  // The forms of justified text fall back to the side of their last line: justify-right becomes
  // right, and justify-all, which has no side, left.
  const alignment = justified[justification.replace('justify-', '') as 'left'] ?? 'left'
  // Only text in a box has bounds. Without them the width is 0, so the text sets its own width and
  // the place has none.
  const [left = 0, top = 0, right = 0] = text.shapeType === 'box' ? (text.boxBounds ?? []) : []
  const width = (right - left) * Math.hypot(a, b)
  const warp = warpOf(text)
  // The line height is a multiple of the font size, both taken before scaling: 18 on 12 gives 1.5.
  // Tracking counts thousandths of the scaled size.
  return {
    textData: {
      ...main,
      content: fontCaps === 2 ? content.toLocaleUpperCase() : content,
      alignment,
      vertical: text.orientation === 'vertical',
      lineHeight: !autoLeading && leading ? Math.round((leading / fontSize) * 1000) / 1000 : 1.2,
      autoWidth: width <= 0,
      ...(tracking !== 0 && { letterSpacing: (tracking / 1000) * main.fontSize }),
      ...((underline ?? strikethrough) && { decoration: underline ? 'underline' : 'strikethrough' }),
      ...ownRuns(parts, content),
      ...(warp && { warp }),
    },
    place: {
      x: a * left + c * top + x,
      y: b * left + d * top + y,
      rotation: (Math.atan2(b, a) * 180) / Math.PI,
      ...(width > 0 && { width }),
    },
  }
}

/** Words along a line, or leaning to a side, are better kept as they look. */
export function canWrite({ text }: Layer): boolean {
  if (!text?.text.trim() || text.textOnPath || text.textPath) return false
  const [a = 1, b = 0, c = 0, d = 1] = text.transform ?? []
  // Compares the cosine between the two axes with 0.02, so a slant of up to about one degree is
  // let through.
  const isLeaning = Math.abs(a * c + b * d) > 0.02 * Math.hypot(a, b) * Math.hypot(c, d)
  // The determinant is negative for mirrored text and 0 for text pressed flat; neither can be
  // written.
  return !isLeaning && a * d - b * c > 0
}
