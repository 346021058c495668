/*
 * Turns the text marks of a page into text layers, one for each block that textBlocks finds. The
 * lines of a block are joined into one content with line breaks, and each piece leaves a run with
 * its look and its range in that content. Layers start with a box of 1 by 1; where they belong is
 * written into the places given by the caller, from which placeTexts computes the real bounds.
 */
import type { TextMark } from '~/modules/exchange/services/importing/pdf/pdfLines'
import type { PdfInk } from '~/modules/exchange/services/importing/pdf/pdfMarks'
import { textBlocks } from '~/modules/exchange/services/importing/pdf/pdfTexts'
import type { ClipRegion } from '~/modules/photos/importing/clipFrames'
import { ownRuns } from '~/modules/photos/importing/ownRuns'
import type { TextPlace } from '~/modules/photos/importing/placeTexts'
import { canvasModes, newLayer, type PhotoLayer, type StyleRun } from '~/modules/photos/model/photoLayer'
import { turn } from '~/modules/photos/model/turned'

/** Texts have one colour: of a gradient the one in its middle. */
const colorOf = (ink: PdfInk) => (typeof ink === 'string' ? ink : (ink.stops[ink.stops.length >> 1]?.[1] ?? '#000000'))

export type PlacedLayer = { layer: PhotoLayer; index: number; clips: ClipRegion[] }

/** The texts of a page: the lines of a column in one typeface are one. */
export async function pdfTextLayers(marks: TextMark[], places: Record<string, TextPlace>): Promise<PlacedLayer[]> {
  const blocks = await textBlocks(marks)
  return blocks.flatMap(({ angle, paragraphs: { lines, align, leading } }): PlacedLayer[] => {
    const [first] = lines
    if (!first) return []
    const { main, size } = first
    // Sizes are rounded to a tenth, so that 11.98 and 12.02 both give 12 and don't count as
    // different looks in ownRuns.
    const lookOf = ({ typeface, color, fontSize }: typeof main) => ({
      bold: typeface.weight >= 600,
      italic: typeface.isItalic,
      color: colorOf(color),
      fontFamily: typeface.family,
      fontSize: Math.round(fontSize * 10) / 10,
    })
    const runs: StyleRun[] = []
    let content = ''
    for (const [number, line] of lines.entries()) {
      // Spaces are cut before the break and before the next start is taken: "Hello " and "world"
      // give "Hello\nworld", with the second run from 6 to 11.
      if (number > 0) content = `${content.trimEnd()}\n`
      for (const { text, piece } of line.runs) {
        runs.push({ ...lookOf(piece), start: content.length, end: content.length + text.length })
        content += text
      }
    }
    // May cut into the last runs, which ownRuns then shortens to this length.
    content = content.trimEnd()
    const look = lookOf(main)
    const lefts = Math.min(...lines.map(({ left }) => left))
    const rights = Math.max(...lines.map(({ right }) => right))
    // The point that stays fixed for the alignment: lines from 100 to 300 give 100, 200 or 300.
    const x = { left: lefts, center: (lefts + rights) / 2, right: rights }[align]
    // The longest line gives the best measure for letter spacing; of equal ones the first is kept.
    const longest = lines.reduce((found, line) => (line.right - line.left > found.right - found.left ? line : found))
    // Lines are measured as if upright, so the point is turned around the origin to where it is on
    // the page.
    const at = turn({ x, y: first.baseline }, { x: 0, y: 0 }, angle)
    // Without a known leading the line height is 1.2 of the font size.
    const layer = newLayer(
      first.text.trim().slice(0, 40),
      { ...at, width: 1, height: 1 },
      {
        type: 'text',
        opacity: main.cover,
        blendMode: canvasModes.find((mode) => mode === main.blend) ?? 'normal',
        textData: {
          ...look,
          content,
          alignment: align,
          lineHeight: Math.round(((leading ?? size * 1.2) / size) * 1000) / 1000,
          autoWidth: true,
          ...ownRuns(runs, content),
        },
      },
    )
    places[layer.id] = {
      ...at,
      rotation: angle,
      fits: { line: lines.indexOf(longest), width: longest.right - longest.left },
    }
    // The index of its last painted line puts the block above whatever was painted before that
    // line.
    return [{ layer, index: Math.max(...lines.map(({ index }) => index)), clips: main.clips }]
  })
}
