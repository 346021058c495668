import type { CanvasElement } from '~/shared/drawing/page/element'
import { convertSvgForCanvasDrop } from '~/shared/drawing/svg/convertSvg'

/** A drawing of more shapes, such as a map, is nothing to work on here, and may lie on every page. */
const mostShapes = 1000

/**
 * A linked drawing as shapes, where its picture would lie in the frame: what reaches beyond that is cut off. None where only the
 * picture itself looks as it should.
 */
export async function shapesInFrame(frame: CanvasElement, markup: string): Promise<CanvasElement[]> {
  const { id, parentId, name, x = 0, y = 0, width = 1, height = 1, rotation, opacity, blendMode, imageCrop } = frame
  if (!imageCrop || frame.clipPath || frame.borderRadius || frame.imageFlipH) return []
  const { offsetXPx = 0, offsetYPx = 0, scaleFactorX = 1, scaleFactorY = 1 } = imageCrop
  const [wide, high] = [width / scaleFactorX, height / scaleFactorY]
  let free = { x: 0, y: 0 }
  const scaleOf = (ownWidth: number, ownHeight: number) => {
    const scale = Math.min(wide / ownWidth, high / ownHeight)
    free = { x: (wide - ownWidth * scale) / 2, y: (high - ownHeight * scale) / 2 }
    return scale
  }
  const [drawn, ...members] = await convertSvgForCanvasDrop(markup, 0, 0, { scaleOf })
  if (!drawn || members.length > mostShapes) return []
  const [left, top] = [offsetXPx + free.x + (drawn.x ?? 0), offsetYPx + free.y + (drawn.y ?? 0)]
  const isWithin =
    left > -1 && top > -1 && left + (drawn.width ?? 0) < width + 1 && top + (drawn.height ?? 0) < height + 1
  const look = { ...(opacity !== undefined && { opacity }), ...(blendMode && { blendMode }) }
  const isPlain = isWithin && !rotation && Object.keys(look).length === 0
  if (isPlain) {
    const own = members.map((member) => (member.parentId === drawn.id ? { ...member, parentId: id } : member))
    return [{ ...drawn, id, parentId, name, x: x + left, y: y + top }, ...own]
  }
  const mask: CanvasElement = { id: crypto.randomUUID(), type: 'rectangle', name: 'Frame', fill: '#000000' }
  const group: CanvasElement = {
    id,
    parentId,
    name,
    x,
    y,
    width,
    height,
    rotation,
    ...look,
    type: 'group',
    mask: { nodeId: mask.id },
    children: [mask.id, drawn.id],
  }
  return [
    group,
    { ...mask, x: 0, y: 0, width, height, parentId: id },
    { ...drawn, x: left, y: top, parentId: id },
    ...members,
  ]
}
