import type { Box } from '~/shared/drawing/vectors/geometry'
import { commandsToPathString, type PathCommand } from '~/shared/drawing/vectors/paths/pathCommands'
import { cssLayers, plainInk } from './inks'
import { roundedBox } from './outlines'
import { boxPath, type Surface } from './surface'

type Cast = { color: string; x: number; y: number; blur: number; spread: number }

/** Out of sight: only the shadow falls into the picture. */
const away = 30_000

const readShadow = (text: string): Cast => {
  const [x = 0, y = 0, blur = 0, spread = 0] = Array.from(text.matchAll(/(-?[\d.]+)px/g), ([, length]) =>
    Number(length),
  )
  return { color: text.replaceAll(/\s*-?[\d.]+px|\s*inset/g, '').trim(), x, y, blur, spread }
}

const grown = ({ x, y, width, height }: Box, by: number): Box => ({
  x: x - by,
  y: y - by,
  width: width + 2 * by,
  height: height + 2 * by,
})

/** What the blurred shadow of an outline looks like within a box that begins at 0. */
async function drawShadow(outline: PathCommand[], { width, height }: Box, { color, blur }: Cast): Promise<Blob | null> {
  // The softer it is, the fewer pixels show it.
  const scale = Math.min(3, Math.max(0.5, 8 / blur), 4096 / Math.max(width, height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.ceil(width * scale))
  canvas.height = Math.max(1, Math.ceil(height * scale))
  const context = canvas.getContext('2d')
  if (!context) return null
  Object.assign(context, { shadowColor: color, shadowBlur: blur * scale, shadowOffsetX: away * scale })
  context.scale(scale, scale)
  context.translate(-away, 0)
  context.fill(new Path2D(commandsToPathString(outline)), 'evenodd')
  return new Promise((resolve) => canvas.toBlob(resolve, 'image/png'))
}

/** Equal boxes have equal shadows: each is drawn once. */
export function createShadows(surface: Surface) {
  const drawn = new Map<string, Promise<Blob | null>>()

  async function paintOne(style: CSSStyleDeclaration, box: Box, text: string, isInner: boolean): Promise<void> {
    const cast = readShadow(text)
    const reach = cast.blur * 1.5 + Math.abs(cast.spread) + Math.max(Math.abs(cast.x), Math.abs(cast.y)) + 2
    const room = grown(box, isInner ? 0 : reach)
    const edge = roundedBox(style, box)
    /** The shadow's own outline, where the picture begins at that place. */
    const outlineFrom = (x: number, y: number) => {
      const place = { ...box, x: box.x + cast.x - x, y: box.y + cast.y - y }
      const shape = roundedBox(style, place, isInner ? cast.spread : -cast.spread)
      return isInner ? [...boxPath(grown(place, reach * 2)), ...shape] : shape
    }
    const beyond = isInner ? edge : [...boxPath(grown(room, 10)), ...edge]
    await surface.group({ clips: [{ commands: beyond, fillRule: 'evenodd' }] }, async () => {
      if (cast.blur === 0) {
        return surface.shape({ commands: outlineFrom(0, 0), fillRule: 'evenodd', fill: plainInk(cast.color) })
      }
      const key = [box.width, box.height, style.borderRadius, text].join(' ')
      const drawing = drawn.get(key) ?? drawShadow(outlineFrom(room.x, room.y), room, cast)
      drawn.set(key, drawing)
      const picture = await drawing
      return picture ? surface.picture(picture, room) : undefined
    })
  }

  /** The shadows that a box throws, or those that fall into it. */
  return async (style: CSSStyleDeclaration, box: Box, isInner: boolean): Promise<void> => {
    const shadows = cssLayers(style.boxShadow).filter((shadow) => shadow.includes('inset') === isInner)
    // The first one lies on top.
    for (const shadow of shadows.toReversed()) {
      if (plainInk(readShadow(shadow).color).cover > 0) await paintOne(style, box, shadow, isInner)
    }
  }
}
