/**
 * Finds up to two leading colours in a picture. `logoColors` draws it on a small canvas and hands
 * the pixels to `dominantColors`, which drops greys and transparent pixels, gathers similar shades
 * in heaps and averages the largest. A colour that isn't found stays undefined.
 */
export type LogoColors = { primary?: string; secondary?: string }

const hex = (parts: number[]) => `#${parts.map((part) => part.toString(16).padStart(2, '0')).join('')}`

function isGrey(...parts: number[]): boolean {
  const brightest = Math.max(...parts)
  const range = brightest - Math.min(...parts)
  // The first test catches near-black and keeps black from dividing by zero. The second catches
  // pale tints: 200, 180, 175 has a range of 25, and 25 / 200 is 0.125, so it is grey.
  return range < 12 || range / brightest < 0.15
}

/** The colours that make a picture what it is: white, greys and what shines through do not count. */
export function dominantColors(pixels: ArrayLike<number>): LogoColors {
  const heaps = new Map<string, { count: number; sum: [number, number, number] }>()
  for (let at = 0; at < pixels.length; at += 4) {
    const [red = 0, green = 0, blue = 0, opacity = 0] = [pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]]
    if (opacity < 128 || isGrey(red, green, blue)) continue
    // Neighbouring shades are one colour.
    const key = [red, green, blue].map((part) => part >> 5).join()
    const heap = heaps.get(key) ?? { count: 0, sum: [0, 0, 0] }
    heaps.set(key, { count: heap.count + 1, sum: [heap.sum[0] + red, heap.sum[1] + green, heap.sum[2] + blue] })
  }
  const colors = [...heaps.values()]
    .toSorted((a, b) => b.count - a.count)
    .map(({ count, sum }) => sum.map((part) => Math.round(part / count)))
  const [first] = colors
  // The distance adds up the differences of the three channels. From 51, 73, 41 to 200, 164, 92 it
  // is 149 + 91 + 51 = 291, which is enough; a close shade is passed over for the next heap.
  const second = colors.find(
    (color) => first && color.reduce((far, part, at) => far + Math.abs(part - first[at]!), 0) > 120,
  )
  return { primary: first && hex(first), secondary: second && hex(second) }
}

const side = 64

/** Reads the colours of a picture that this page may show. */
export async function logoColors(url: string): Promise<LogoColors> {
  const image = new Image()
  // Must be set before `src`. A picture from another origin that is loaded without it taints the
  // canvas, and `getImageData` then throws.
  image.crossOrigin = 'anonymous'
  image.src = url
  await image.decode()
  const canvas = document.createElement('canvas')
  canvas.width = side
  canvas.height = side
  const context = canvas.getContext('2d', { willReadFrequently: true })
  if (!context) return {}
  context.drawImage(image, 0, 0, side, side)
  return dominantColors(context.getImageData(0, 0, side, side).data)
}
