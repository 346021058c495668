/** The largest distance between two colours that count as the same backdrop, and the one from which on nothing of it is left. */
const same = 30
const other = 80
/** The subject may stand on an edge of the picture; all else there is backdrop. */
const leastEven = 0.75

/** A hole in the subject shows nearly the same colour, on at least this part of the picture. */
const alike = 12
const leastHole = 0.002

const middleOf = (values: number[]) => values.toSorted((first, second) => first - second)[values.length >> 1] ?? 0

/**
 * Makes an even backdrop transparent, with what is seen of it between the parts of its edge. `pixels` are red, green, blue and
 * alpha. Says whether there was such a backdrop, with something before it.
 */
export function cutOutBackdrop(pixels: Uint8Array, width: number, height: number): boolean {
  const edge: number[] = []
  for (let x = 0; x < width; x++) edge.push(x, (height - 1) * width + x)
  for (let y = 1; y < height - 1; y++) edge.push(y * width, y * width + width - 1)
  const at = (pixel: number, part: number) => pixels[pixel * 4 + part] ?? 0
  const ground = [0, 1, 2].map((part) => middleOf(edge.map((pixel) => at(pixel, part))))
  const [red = 0, green = 0, blue = 0] = ground
  const distance = (pixel: number) => Math.hypot(at(pixel, 0) - red, at(pixel, 1) - green, at(pixel, 2) - blue)
  const even = edge.filter((pixel) => distance(pixel) <= same)
  if (even.length < edge.length * leastEven) return false

  /** 1 for the backdrop, 2 for a spot of the subject in its colour. */
  const isGround = new Uint8Array(width * height)
  const queue = new Uint32Array(width * height)
  let end = 0
  const add = (pixel: number) => {
    if (isGround[pixel] || distance(pixel) > same) return
    isGround[pixel] = 1
    queue[end++] = pixel
  }
  function spread(from: number): void {
    for (let next = from; next < end; next++) {
      const pixel = queue[next] ?? 0
      const x = pixel % width
      if (x > 0) add(pixel - 1)
      if (x < width - 1) add(pixel + 1)
      if (pixel >= width) add(pixel - width)
      if (pixel < width * (height - 1)) add(pixel + width)
    }
  }
  even.forEach(add)
  spread(0)
  // What is seen through a handle belongs to the backdrop, a light on the glaze does not.
  for (let pixel = 0; pixel < width * height; pixel++) {
    if (isGround[pixel] || distance(pixel) > alike) continue
    const from = end
    add(pixel)
    spread(from)
    if (end - from >= width * height * leastHole) continue
    for (const spot of queue.subarray(from, end)) isGround[spot] = 2
    end = from
  }
  if (end > width * height * 0.995) return false

  /** A pixel on the edge of the subject shows both: its share of the backdrop is taken out of its colour. */
  function soften(pixel: number): void {
    if (isGround[pixel] === 1 || pixel < 0 || pixel >= width * height) return
    const share = Math.min(1, distance(pixel) / other)
    if (share === 1) return
    for (const [part, colour] of ground.entries())
      pixels[pixel * 4 + part] = Math.min(255, Math.max(0, colour + (at(pixel, part) - colour) / share))
    pixels[pixel * 4 + 3] = Math.round(at(pixel, 3) * share)
  }
  const edges = new Set<number>()
  for (const pixel of queue.subarray(0, end)) {
    pixels[pixel * 4 + 3] = 0
    for (const beside of [pixel - 1, pixel + 1, pixel - width, pixel + width])
      if (isGround[beside] !== 1) edges.add(beside)
  }
  edges.forEach(soften)
  return true
}
