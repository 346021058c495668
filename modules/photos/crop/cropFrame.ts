import type { Box } from '~/shared/drawing/vectors/geometry'

export type CropState = Box & {
  cropTarget: 'document' | 'layer'
  /** The layer that is cropped, and its box. */
  layerId?: string
  layerBounds?: Box
  docWidth: number
  docHeight: number
}

export type CropRegion = 'tl' | 'tr' | 'br' | 'bl' | 't' | 'b' | 'l' | 'r' | 'move' | 'none'

/** The part of the frame at a point. Small frames keep their middle free for moving. */
export function hitCropFrame({ x, y, width, height }: Box, atX: number, atY: number, tolerance = 10): CropRegion {
  const reach = Math.max(1, Math.min(tolerance, width / 3, height / 3))
  const near = (one: number, other: number) => Math.abs(one - other) < reach
  const [right, bottom] = [x + width, y + height]
  if (near(atX, x) && near(atY, y)) return 'tl'
  if (near(atX, right) && near(atY, y)) return 'tr'
  if (near(atX, right) && near(atY, bottom)) return 'br'
  if (near(atX, x) && near(atY, bottom)) return 'bl'
  const isBeside = atX >= x - reach && atX <= right + reach
  if (isBeside && near(atY, y)) return 't'
  if (isBeside && near(atY, bottom)) return 'b'
  const isLevel = atY >= y - reach && atY <= bottom + reach
  if (isLevel && near(atX, x)) return 'l'
  if (isLevel && near(atX, right)) return 'r'
  return atX >= x && atX <= right && atY >= y && atY <= bottom ? 'move' : 'none'
}

/** What may be cropped: the photo, or the box of the layer. */
export const cropLimits = ({ cropTarget, layerBounds, docWidth, docHeight }: CropState): Box =>
  cropTarget === 'layer' && layerBounds ? layerBounds : { x: 0, y: 0, width: docWidth, height: docHeight }

const typedSize = (text: string, now: number, room: number) => {
  const typed = Number.parseInt(text, 10)
  return typed > 0 ? Math.max(1, Math.min(Math.round(room), typed)) : Math.round(now)
}

/** The frame as wide as was typed, as far as there is room; what is no number changes nothing. */
export function commitCropWidth(text: string, crop: CropState): CropState {
  const { x, width } = cropLimits(crop)
  return { ...crop, width: typedSize(text, crop.width, x + width - Math.round(crop.x)) }
}

export function commitCropHeight(text: string, crop: CropState): CropState {
  const { y, height } = cropLimits(crop)
  return { ...crop, height: typedSize(text, crop.height, y + height - Math.round(crop.y)) }
}

/** The largest frame of these proportions, around the middle of the present one. */
export function cropToRatio(crop: CropState, ratio: number): CropState {
  const limits = cropLimits(crop)
  const width = Math.min(limits.width, limits.height * ratio)
  const size = { width: Math.max(1, Math.round(width)), height: Math.max(1, Math.round(width / ratio)) }
  const within = (middle: number, length: number, start: number, room: number) =>
    Math.round(Math.max(start, Math.min(start + room - length, middle - length / 2)))
  return {
    ...crop,
    ...size,
    x: within(crop.x + crop.width / 2, size.width, limits.x, limits.width),
    y: within(crop.y + crop.height / 2, size.height, limits.y, limits.height),
  }
}

/** The frame after one of its parts was dragged, within what may be cropped, in set proportions if there are any. */
export function dragCrop(start: CropState, region: CropRegion, dx: number, dy: number, ratio?: number): CropState {
  const limits = cropLimits(start)
  const [farX, farY] = [limits.x + limits.width, limits.y + limits.height]
  const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(most, value))
  if (region === 'none') return start
  if (region === 'move')
    return {
      ...start,
      x: Math.round(clamp(start.x + dx, limits.x, farX - start.width)),
      y: Math.round(clamp(start.y + dy, limits.y, farY - start.height)),
    }
  const isLeft = region.includes('l')
  const isTop = region.startsWith('t')
  const changesWidth = isLeft || region.includes('r')
  const changesHeight = isTop || region.startsWith('b')
  const [right, bottom] = [start.x + start.width, start.y + start.height]
  const roomAcross = isLeft ? right - limits.x : farX - start.x
  const roomDown = isTop ? bottom - limits.y : farY - start.y
  let width = changesWidth ? clamp(start.width + (isLeft ? -dx : dx), 1, roomAcross) : start.width
  let height = changesHeight ? clamp(start.height + (isTop ? -dy : dy), 1, roomDown) : start.height
  if (ratio) {
    if (!changesWidth || (changesHeight && height * ratio > width)) width = height * ratio
    width = Math.min(width, roomAcross, roomDown * ratio)
    height = width / ratio
  }
  width = Math.max(1, Math.round(width))
  height = Math.max(1, Math.round(height))
  return {
    ...start,
    width,
    height,
    x: isLeft ? Math.round(right) - width : start.x,
    y: isTop ? Math.round(bottom) - height : start.y,
  }
}
