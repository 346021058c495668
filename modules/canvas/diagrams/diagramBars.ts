import type { Box } from '~/shared/drawing/page/element'

const [width, height, gap] = [120, 90, 2]

/** Bars below each other, whose widths change evenly from the first to the last, in a picture of 120 × 90. */
function bars(count: number, tallest: number, first: number, last: number): Box[] {
  const high = Math.min(tallest, 80 / count)
  const top = (height - count * high - (count - 1) * gap) / 2
  return Array.from({ length: count }, (_, at) => {
    const wide = count > 1 ? first + ((last - first) * at) / (count - 1) : first
    return { x: (width - wide) / 2, y: top + at * (high + gap), width: wide, height: high }
  })
}

export const funnelBars = (count: number): Box[] => bars(count, 20, 100, 50)
export const pyramidBars = (count: number): Box[] => bars(count, 18, 40, 100)
