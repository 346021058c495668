/*
 * Paints what lies behind and around the content of an element: its background colour, the layers
 * over it, and its borders. paintBackgrounds prepares every layer before it draws the first thing,
 * so it can still answer false with the surface untouched, and the caller can put a picture there
 * instead. The order of calls to the surface is the order in which things lie over each other.
 * Borders become one stroked outline if all four sides are alike, and otherwise a filled bar for
 * each side that has a width.
 */
import type { Box } from '~/shared/drawing/vectors/geometry'
import { cssGradientInk, cssLayers, plainInk } from './inks'
import { roundedBox } from './outlines'
import { paintFile } from './paintFile'
import type { Pictures } from './pictures'
import { placeInBox } from './placeInBox'
import { boxPath, type Surface } from './surface'

/** More tiles than these are one picture. */
const mostTiles = 200

function tilesOf(first: Box, box: Box, repeat: string): Box[] {
  const steps = (at: number, size: number, start: number, end: number, isRepeated: boolean) => {
    if (!isRepeated || size <= 0) return [at]
    // Goes by whole tiles to the last start that isn't past the edge. With a tile of 20 at 30 and
    // an edge at 0 this is -10, and six tiles then reach 100.
    const begin = at - Math.ceil((at - start) / size) * size
    // One more than the limit is enough for the caller to see that there are too many, without
    // building a huge list.
    return Array.from(
      { length: Math.min(mostTiles + 1, Math.ceil((end - begin) / size)) },
      (_, step) => begin + step * size,
    )
  }
  const [across = 'repeat', down = across] = repeat.split(' ')
  const isRepeated = (word: string) => word === 'repeat'
  // A single word stands for both axes, so repeat-x and repeat-y need a check of their own.
  const columns = steps(first.x, first.width, box.x, box.x + box.width, isRepeated(across) || across === 'repeat-x')
  const rows = steps(first.y, first.height, box.y, box.y + box.height, isRepeated(down) || across === 'repeat-y')
  return rows.flatMap((y) => columns.map((x) => ({ ...first, x, y })))
}

type Ground = {
  element: HTMLElement
  style: CSSStyleDeclaration
  box: Box
  surface: Surface
  pictures: Pictures
  /**
   * Needed for inline elements, where each line has its own rectangle.
   */
  placeOf: (rect: DOMRect) => Box
}

/** The colours and pictures behind an element; false, and nothing drawn, where only a browser can draw them. */
export async function paintBackgrounds({ element, style, box, surface, pictures, placeOf }: Ground): Promise<boolean> {
  const color = plainInk(style.backgroundColor)
  const layers = cssLayers(style.backgroundImage)
  // Nothing to paint counts as painted, so that the caller takes no picture.
  if (color.cover === 0 && layers.length === 0) return true
  const sizes = cssLayers(style.backgroundSize)
  const positions = cssLayers(style.backgroundPosition)
  const repeats = cssLayers(style.backgroundRepeat)
  const outline = { commands: roundedBox(style, box), fillRule: 'nonzero' as const }
  const drawings: (() => Promise<void>)[] = []
  for (const [index, layer] of layers.entries()) {
    // Shorter lists start over: with two sizes, the third layer takes the first one.
    const of = (list: string[]) => list[index % list.length] ?? ''
    const address = /^url\(["']?(.*?)["']?\)$/s.exec(layer)?.[1]
    if (address === undefined) {
      // Gradients are only drawn over the whole box. They have no size of their own, so auto and
      // cover mean just that.
      const isWhole = ['auto', '100% 100%', 'cover'].includes(of(sizes))
      const fill = isWhole ? cssGradientInk(layer, box) : undefined
      if (!fill) return false
      // The first layer of a style lies on top, so each later one goes in front of the list and is
      // drawn earlier.
      drawings.unshift(async () => surface.shape({ ...outline, fill }))
      continue
    }
    const picture = await pictures.load(address.replaceAll('\\', ''))
    // A picture that can't be had is left out, and the other layers are still drawn.
    if (!picture) continue
    const tiles = tilesOf(placeInBox(picture, box, of(sizes), of(positions)), box, of(repeats))
    if (tiles.length > mostTiles) return false
    drawings.unshift(() =>
      surface.group({ clips: [outline] }, async () => {
        // Drawn once for all of its tiles.
        if (tiles.length > 1) for (const tile of tiles) await surface.picture(picture.file, tile)
        else if (tiles[0]) await paintFile(picture, tiles[0], surface, pictures)
      }),
    )
  }
  // The colour lies below all layers, and only from here on is anything drawn.
  if (color.cover > 0) {
    // A colour behind words lies on each of their lines.
    const boxes = style.display === 'inline' ? Array.from(element.getClientRects(), placeOf) : [box]
    for (const one of boxes) surface.shape({ commands: roundedBox(style, one), fillRule: 'nonzero', fill: color })
  }
  // One after the other, as drawing them at once could mix up their order.
  for (const draw of drawings) await draw()
  return true
}

const sides = ['Top', 'Right', 'Bottom', 'Left'] as const

/** Cells that touch share one line, whose middle is where they meet. */
export const sharesLines = ({ display, borderCollapse }: CSSStyleDeclaration): boolean =>
  display === 'table-cell' && borderCollapse === 'collapse'

export function paintBorders(style: CSSStyleDeclaration, own: Box, surface: Surface): void {
  const lines = sides.map((side) => {
    const kind = style[`border${side}Style`]
    const width = kind === 'none' || kind === 'hidden' ? 0 : Number.parseFloat(style[`border${side}Width`]) || 0
    return { kind, width, color: style[`border${side}Color`] }
  })
  const [top, right, bottom, left] = lines
  if (!top || !right || !bottom || !left || lines.every(({ width }) => !width)) return
  // The box grows by half of each line. A cell at 100 with a left line of 2 starts at 99, so the
  // line runs from 99 to 101.
  const half = sharesLines(style) ? 0.5 : 0
  const box = {
    x: own.x - left.width * half,
    y: own.y - top.width * half,
    width: own.width + (left.width + right.width) * half,
    height: own.height + (top.width + bottom.width) * half,
  }
  // A dashed line of 2 has dashes of 6 and gaps of 4. Kinds not listed give undefined, which
  // leaves the line unbroken.
  const dash = (kind: string, width: number) => ({ dotted: [width, width], dashed: [width * 3, width * 2] })[kind]
  const isEven = lines.every((line) => line.width === top.width && line.color === top.color && line.kind === top.kind)
  if (isEven) {
    const line = { ink: plainInk(top.color), width: top.width, dash: dash(top.kind, top.width) }
    // A stroke lies on both sides of its path, so the path runs half a width inside the edge.
    surface.shape({ commands: roundedBox(style, box, top.width / 2), fillRule: 'nonzero', line })
    return
  }
  const { x, y, width, height } = box
  // The bars overlap at the corners, where the later ones in this list lie on top.
  const places: [line: typeof top, place: Box][] = [
    [top, { x, y, width, height: top.width }],
    [right, { x: x + width - right.width, y, width: right.width, height }],
    [bottom, { x, y: y + height - bottom.width, width, height: bottom.width }],
    [left, { x, y, width: left.width, height }],
  ]
  for (const [line, place] of places) {
    if (line.width > 0) surface.shape({ commands: boxPath(place), fillRule: 'nonzero', fill: plainInk(line.color) })
  }
}
