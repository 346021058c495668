import { flattenLayers } from '~/modules/photos/model/layerTree'
import type { PhotoLayer, TextData } from '~/modules/photos/model/photoLayer'
import { middleOf, turn } from '~/modules/photos/model/turned'
import { measuringContext } from '~/modules/photos/text/fitText'
import { awaitFonts } from '~/modules/photos/text/textFonts'
import { layoutLines, textInset } from '~/modules/photos/text/textLayout'

/** Where a text stands in a file: its first line on a point, or below it and so wide that lines break. */
export type TextPlace = {
  x: number
  y: number
  rotation?: number
  width?: number
  /** How long one of its lines was: letters stand as far apart as that needs. */
  fits?: { line: number; width: number }
}

/** Between letters, in sizes of them: what is less nobody sees, and what is more was something else. */
const [least, closest, widest] = [0.004, -0.08, 1]

function spaced(data: TextData, { line, width }: NonNullable<TextPlace['fits']>): TextData {
  const found = layoutLines(measuringContext(), { ...data, letterSpacing: 0 }, 0)[line]
  const letters = found?.text.length ?? 0
  if (!found || letters < 2) return data
  const share = (width - found.width) / (letters - 1) / data.fontSize
  if (Math.abs(share) < least) return data
  return { ...data, letterSpacing: Math.min(widest, Math.max(closest, share)) * data.fontSize }
}

function placeText(layer: PhotoLayer, given: TextData, { x, y, rotation = 0, width, fits }: TextPlace): PhotoLayer {
  const data = fits ? spaced(given, fits) : given
  const lines = layoutLines(measuringContext(), data, width ?? 0)
  const [first, last] = [lines[0], lines.at(-1)]
  const long = (width ?? Math.max(1, ...lines.map((line) => line.width))) + 2 * textInset
  const thick = last ? last.top + last.height : data.fontSize
  // Its point is where lines begin, end or have their middle.
  const before = width
    ? textInset
    : { left: textInset, center: long / 2, right: long - textInset }[data.alignment ?? 'left']
  const above = width ? 0 : (first?.baseline ?? 0)
  const bounds = data.vertical
    ? { x: x - thick + above, y: y - before, width: thick, height: long }
    : { x: x - before, y: y - above, width: long, height: thick }
  const middle = turn(middleOf(bounds), { x, y }, rotation)
  return {
    ...layer,
    textData: data,
    bounds: { ...bounds, x: middle.x - bounds.width / 2, y: middle.y - bounds.height / 2 },
    ...(Math.abs(rotation) > 0.05 && { rotation: Math.round(rotation * 10) / 10 }),
  }
}

/** Puts the texts of a file where they stood there, once their typefaces can be measured. */
export async function placeTexts(layers: PhotoLayer[], places: Record<string, TextPlace>): Promise<PhotoLayer[]> {
  const texts = flattenLayers(layers).filter(({ textData }) => textData)
  // One that is still on its way after that is measured as the nearest one.
  await Promise.race([awaitFonts(texts), new Promise((resolve) => setTimeout(resolve, 6000))])
  const place = (list: PhotoLayer[]): PhotoLayer[] =>
    list.map((layer) => {
      const at = places[layer.id]
      if (layer.children) return { ...layer, children: place(layer.children) }
      return layer.textData && at ? placeText(layer, layer.textData, at) : layer
    })
  return place(layers)
}
