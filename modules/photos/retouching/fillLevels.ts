/** What a pixel is to a filling. */
export const [stays, missing, clear] = [0, 1, 2]

/** A picture in one of the sizes in which it is filled. */
export type Level = {
  width: number
  height: number
  colors: Uint8ClampedArray
  /** For each pixel whether it stays, is missing, or is clear. */
  kinds: Uint8Array
}

/** All pixels that are less opaque show nothing. */
export const leastShown = 128

export function levelOf(width: number, height: number, colors: Uint8ClampedArray, mask: Uint8Array): Level {
  const kinds = new Uint8Array(mask.length)
  let [marked, shown] = [0, 0]
  for (let at = 0; at < kinds.length; at++) {
    const isShown = (colors[at * 4 + 3] ?? 0) >= leastShown
    if (!isShown) kinds[at] = clear
    if (!mask[at]) continue
    marked++
    if (isShown) shown++
  }
  // Who marks a place at the edge of something cut out wants it to stay cut out; who marks an empty place wants it filled.
  const isCutOut = shown > marked / 2
  for (let at = 0; at < kinds.length; at++) if (mask[at] && !(isCutOut && kinds[at] === clear)) kinds[at] = missing
  return { width, height, colors, kinds }
}

/** Half as large. Nothing of what is to go gets into the colors around it. */
export function halved({ width, height, colors, kinds }: Level): Level {
  const [wide, high] = [Math.ceil(width / 2), Math.ceil(height / 2)]
  const small: Level = {
    width: wide,
    height: high,
    colors: new Uint8ClampedArray(wide * high * 4),
    kinds: new Uint8Array(wide * high),
  }
  for (let y = 0; y < high; y++)
    for (let x = 0; x < wide; x++) {
      const into = y * wide + x
      let [r, g, b, known, lost] = [0, 0, 0, 0, 0]
      for (let row = 2 * y; row < Math.min(height, 2 * y + 2); row++)
        for (let column = 2 * x; column < Math.min(width, 2 * x + 2); column++) {
          const at = row * width + column
          if (kinds[at] === missing) lost++
          if (kinds[at] !== stays) continue
          known++
          r += colors[at * 4] ?? 0
          g += colors[at * 4 + 1] ?? 0
          b += colors[at * 4 + 2] ?? 0
        }
      if (known > 0) {
        small.colors[into * 4] = r / known
        small.colors[into * 4 + 1] = g / known
        small.colors[into * 4 + 2] = b / known
        small.colors[into * 4 + 3] = 255
      }
      if (known < 2) small.kinds[into] = lost > 0 ? missing : clear
    }
  return small
}

export function placesIn(isIn: Uint8Array): Uint32Array {
  let count = 0
  for (let at = 0; at < isIn.length; at++) if (isIn[at]) count++
  const places = new Uint32Array(count)
  count = 0
  for (let at = 0; at < isIn.length; at++) if (isIn[at]) places[count++] = at
  return places
}

/** All from which one of these places is at most so far, to the side and up or down. */
export function grown(width: number, height: number, isIn: Uint8Array, by: number): Uint8Array {
  const along = (from: Uint8Array, lines: number, line: number, length: number, step: number) => {
    const all = new Uint8Array(from.length)
    for (let index = 0; index < lines; index++) {
      let since = Infinity
      for (let at = index * line, count = 0; count < length + by; count++, at += step) {
        since = count < length && from[at] ? 0 : since + 1
        if (count >= by && since <= 2 * by) all[at - by * step] = 1
      }
    }
    return all
  }
  return along(along(isIn, height, width, width, 1), width, 1, height, width)
}

/** How far the edge is from each missing pixel, in thirds of a pixel. What is further than 85 pixels counts as that far. */
export function depthsOf({ width, height, kinds }: Level): Uint8Array {
  const depths = new Uint8Array(kinds.length)
  const look = (at: number, x: number, step: number) => {
    if (kinds[at] !== missing) return
    const beyond = (by: number, far: number) => {
      const other = at + by
      return other < 0 || other >= kinds.length ? 255 : (depths[other] ?? 0) + far
    }
    const isFirst = step < 0 ? x === 0 : x === width - 1
    const isLast = step < 0 ? x === width - 1 : x === 0
    depths[at] = Math.min(
      depths[at] || 255,
      beyond(step * width, 3),
      isFirst ? 255 : Math.min(beyond(step, 3), beyond(step * width + step, 4)),
      isLast ? 255 : beyond(step * width - step, 4),
    )
  }
  for (let y = 0; y < height; y++) for (let x = 0; x < width; x++) look(y * width + x, x, -1)
  for (let y = height - 1; y >= 0; y--) for (let x = width - 1; x >= 0; x--) look(y * width + x, x, 1)
  return depths
}
