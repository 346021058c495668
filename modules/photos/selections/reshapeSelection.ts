import { type PhotoSelection, selected, selectionOf, smoothstep } from './photoSelection'

const round = (value: number) => Math.floor(value + 0.5)

/** How many steps each pixel is away from those that `isStart` names, up to `most`. Farther ones keep `far`. */
export function stepsFrom(
  distances: Uint16Array | Float32Array,
  { width, height }: { width: number; height: number },
  isStart: (at: number) => boolean,
  most: number,
): void {
  const queue = new Uint32Array(width * height)
  let [head, tail] = [0, 0]
  for (let at = 0; at < queue.length; at++)
    if (isStart(at)) {
      distances[at] = 0
      queue[tail++] = at
    }
  // Only where a start has another neighbour does anything spread.
  const reach = (at: number, next: number) => {
    if ((distances[at] ?? 0) <= next) return
    distances[at] = next
    queue[tail++] = at
  }
  while (head < tail) {
    const at = queue[head++] ?? 0
    const next = (distances[at] ?? 0) + 1
    if (next > most) continue
    const column = at % width
    if (column > 0) reach(at - 1, next)
    if (column < width - 1) reach(at + 1, next)
    if (at >= width) reach(at - width, next)
    if (at < width * (height - 1)) reach(at + width, next)
  }
}

export function growSelection(selection: PhotoSelection, amount: number, isSoft = false): PhotoSelection {
  if (amount <= 0 || !selection.hasSelection) return selection
  const { mask } = selection
  const most = Math.max(1, round(amount))
  const distances = new Uint16Array(mask.length).fill(65_535)
  stepsFrom(distances, selection, (at) => (mask[at] ?? 0) >= selected, most)
  const grown = mask.slice()
  for (let at = 0; at < grown.length; at++) {
    const distance = distances[at] ?? 0
    if (distance === 0 || distance > most) continue
    const value = isSoft ? round(255 * (1 - distance / (most + 1))) : 255
    if (value > (grown[at] ?? 0)) grown[at] = value
  }
  return selectionOf(selection, grown)
}

export function shrinkSelection(selection: PhotoSelection, amount: number, isSoft = false): PhotoSelection {
  if (amount <= 0 || !selection.hasSelection) return selection
  const { mask } = selection
  const most = Math.max(1, round(amount))
  const distances = new Uint16Array(mask.length).fill(65_535)
  stepsFrom(distances, selection, (at) => (mask[at] ?? 0) < selected, most)
  const shrunk = mask.slice()
  for (let at = 0; at < shrunk.length; at++) {
    const distance = distances[at] ?? 0
    if (distance === 0 || distance > most) continue
    const value = isSoft ? round((255 * distance) / (most + 1)) : 0
    if (value < (shrunk[at] ?? 0)) shrunk[at] = value
  }
  return selectionOf(selection, shrunk)
}

/** Fades the edge towards the inside: nothing outside is added. */
export function featherSelection(selection: PhotoSelection, radius: number): PhotoSelection {
  if (radius <= 0) return selection
  const { mask } = selection
  const most = Math.max(1, radius)
  const distances = new Float32Array(mask.length).fill(most + 1)
  stepsFrom(distances, selection, (at) => (mask[at] ?? 0) < selected, most)
  const soft = mask.slice()
  for (let at = 0; at < soft.length; at++) {
    const distance = distances[at] ?? 0
    if (distance < most) soft[at] = round((soft[at] ?? 0) * smoothstep(distance / most))
  }
  return selectionOf(selection, soft, selection.shape)
}

/** Means over a window that shrinks at the edges, along one line. */
function average(from: Uint8Array, to: Uint8Array, start: number, step: number, count: number, reach: number): void {
  let [sum, inside] = [0, 0]
  for (let at = 0; at < Math.min(reach, count); at++) {
    sum += from[start + at * step] ?? 0
    inside++
  }
  for (let at = 0; at < count; at++) {
    if (at + reach < count) {
      sum += from[start + (at + reach) * step] ?? 0
      inside++
    }
    if (at - reach - 1 >= 0) {
      sum -= from[start + (at - reach - 1) * step] ?? 0
      inside--
    }
    to[start + at * step] = round(sum / inside)
  }
}

export function smoothSelection(selection: PhotoSelection, radius: number): PhotoSelection {
  if (radius <= 0) return selection
  const { mask, width, height } = selection
  const reach = Math.ceil(radius)
  const [across, smooth] = [new Uint8Array(mask.length), new Uint8Array(mask.length)]
  for (let row = 0; row < height; row++) average(mask, across, row * width, 1, width, reach)
  for (let column = 0; column < width; column++) average(across, smooth, column, width, height, reach)
  for (let at = 0; at < smooth.length; at++) smooth[at] = (smooth[at] ?? 0) >= selected ? 255 : 0
  return selectionOf(selection, smooth)
}

/** What was not selected. */
export function invertSelection(selection: PhotoSelection): PhotoSelection {
  const mask = new Uint8Array(selection.mask.length)
  for (let at = 0; at < mask.length; at++) mask[at] = 255 - (selection.mask[at] ?? 0)
  return selectionOf(selection, mask)
}
