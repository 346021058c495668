import type { BlurRegion } from '~/modules/create/shortVideos/captions/captions'

type Box = Pick<BlurRegion, 'x' | 'y' | 'width' | 'height'>

/** In parts of the picture. */
const least = 0.1
/** In seconds, from the playhead on. */
const usualTime = 2

const within = (value: number, low: number, high: number) => Math.min(high, Math.max(low, value))

export const moveRegion = <Region extends Box>(region: Region, byX: number, byY: number): Region => ({
  ...region,
  x: within(region.x + byX, 0, 1 - region.width),
  y: within(region.y + byY, 0, 1 - region.height),
})

export const resizeRegion = <Region extends Box>(region: Region, byX: number, byY: number): Region => ({
  ...region,
  width: Math.max(least, Math.min(region.width + byX, 1 - region.x)),
  height: Math.max(least, Math.min(region.height + byY, 1 - region.y)),
})

/** A field between two corners, or in the middle for whoever draws none. */
export function newRegion(time: number, duration: number, corners?: [x: number, y: number][]): BlurRegion {
  const [[x1, y1], [x2, y2]] =
    corners?.length === 2
      ? [corners[0]!, corners[1]!]
      : [
          [0.3, 0.42],
          [0.7, 0.55],
        ]
  const [width, height] = [Math.max(least, Math.abs(x2 - x1)), Math.max(least, Math.abs(y2 - y1))]
  const [x, y] = [within(Math.min(x1, x2), 0, 1 - width), within(Math.min(y1, y2), 0, 1 - height)]
  const startTime = Math.max(0, Math.min(time, duration - 0.1))
  return { id: crypto.randomUUID(), x, y, width, height, startTime, endTime: Math.min(duration, startTime + usualTime) }
}
