import { pageBox } from '~/shared/drawing/page/elementGeometry'
import { parseCssColor } from '~/packages/core/brand/parseCssColor'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'

const areas = new Set([
  'rectangle',
  'circle',
  'shape',
  'svg-path',
  'frame',
  'section',
  'sticky',
  'image',
  'logo',
  'video',
])

type Find = (id: string) => CanvasElement | undefined

/** A colour that covers what lies below it; nothing for pictures, gradients and what lets something through. */
const plainColor = (paint: unknown): string | undefined => {
  const color = typeof paint === 'string' ? parseCssColor(paint) : undefined
  return color?.length === 7 ? color : undefined
}

const isSeen = ({ visible, fill, imageSrc }: CanvasElement) =>
  visible !== false && ((!!fill && fill !== 'transparent') || !!imageSrc)

/** The colour on which a text stands; nothing where that is no single one. */
export function groundOfText(text: CanvasElement, page: DesignPage, find: Find): string | undefined {
  const own = text.textBackgroundColor
  if (own && own !== 'transparent') return plainColor(own)
  const box = pageBox(text, find)
  const middle = { x: box.x + box.width / 2, y: box.y + box.height / 2 }
  const isBelow = (element: CanvasElement) => {
    const { x, y, width, height } = pageBox(element, find)
    return middle.x >= x && middle.x <= x + width && middle.y >= y && middle.y <= y + height
  }
  const at = page.elements.findIndex(({ id }) => id === text.id)
  const ground = page.elements
    .slice(0, Math.max(at, 0))
    .findLast((element) => areas.has(element.type) && isSeen(element) && isBelow(element))
  if (ground)
    return ground.imageSrc || (ground.opacity ?? 1) < 1 || (ground.fillOpacity ?? 100) < 100
      ? undefined
      : plainColor(ground.fill)
  const { type, color = '#ffffff', imageSrc } = page.background ?? {}
  return imageSrc || (type && type !== 'color') ? undefined : plainColor(color)
}
