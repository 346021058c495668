import { type PhotoSelection, selected, selectionOf, smoothstep } from './photoSelection'

const round = (value: number) => Math.floor(value + 0.5)

/**
 * How many steps each pixel is away from the selected ones, or from all others, up to `most`. Those that are farther away keep
 * what they hold.
 */
export function stepsFrom(
  distances: Uint16Array | Float32Array,
  { width, height }: { width: number; height: number },
  mask: Uint8Array,
  isFromSelected: boolean,
  most: number,
): void {
  let queue = new Uint32Array(65_536)
  let [head, tail] = [0, 0]
  const take = (at: number) => {
    if (tail === queue.length) {
      const longer = new Uint32Array(tail * 2)
      longer.set(queue)
      queue = longer
    }
    queue[tail++] = at
  }
  const isStart = (at: number) => (mask[at] ?? 0) >= selected === isFromSelected
  for (let row = 0, at = 0; row < height; row++)
    for (let column = 0; column < width; column++, at++) {
      if (!isStart(at)) continue
      distances[at] = 0
      // Only from the edge does anything spread.
      const isInside =
        (column === 0 || isStart(at - 1)) &&
        (column === width - 1 || isStart(at + 1)) &&
        (row === 0 || isStart(at - width)) &&
        (row === height - 1 || isStart(at + width))
      if (!isInside) take(at)
    }
  const reach = (at: number, next: number) => {
    if ((distances[at] ?? 0) <= next) return
    distances[at] = next
    take(at)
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
  stepsFrom(distances, selection, mask, true, most)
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
  stepsFrom(distances, selection, mask, false, most)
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
  stepsFrom(distances, selection, mask, false, most)
  const soft = mask.slice()
  for (let at = 0; at < soft.length; at++) {
    const distance = distances[at] ?? 0
    if (distance < most) soft[at] = round((soft[at] ?? 0) * smoothstep(distance / most))
  }
  return selectionOf(selection, soft, selection.shape)
}

export function smoothSelection(selection: PhotoSelection, radius: number): PhotoSelection {
  if (radius <= 0) return selection
  const { mask, width, height } = selection
  const reach = Math.ceil(radius)
  const across = new Uint8Array(mask.length)
  // The window shrinks at the edges of the photo.
  const within = (at: number, count: number) => Math.min(count - 1, at + reach) - Math.max(0, at - reach) + 1
  for (let start = 0; start < mask.length; start += width) {
    let sum = 0
    for (let at = 0; at < Math.min(reach, width); at++) sum += mask[start + at] ?? 0
    for (let at = 0; at < width; at++) {
      if (at + reach < width) sum += mask[start + at + reach] ?? 0
      if (at > reach) sum -= mask[start + at - reach - 1] ?? 0
      across[start + at] = round(sum / within(at, width))
    }
  }
  const smooth = new Uint8Array(mask.length)
  const sums = new Uint32Array(width)
  const add = (row: number, sign: 1 | -1) => {
    for (let column = 0; column < width; column++)
      sums[column] = (sums[column] ?? 0) + sign * (across[row * width + column] ?? 0)
  }
  for (let row = 0; row < Math.min(reach, height); row++) add(row, 1)
  for (let row = 0; row < height; row++) {
    if (row + reach < height) add(row + reach, 1)
    if (row > reach) add(row - reach - 1, -1)
    const half = (selected - 0.5) * within(row, height)
    for (let column = 0; column < width; column++) if ((sums[column] ?? 0) >= half) smooth[row * width + column] = 255
  }
  return selectionOf(selection, smooth)
}

/** What was not selected. */
export function invertSelection(selection: PhotoSelection): PhotoSelection {
  const mask = new Uint8Array(selection.mask.length)
  for (let at = 0; at < mask.length; at++) mask[at] = 255 - (selection.mask[at] ?? 0)
  return selectionOf(selection, mask)
}
