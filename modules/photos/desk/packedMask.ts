/** A selection that rests: stretches of the same strength, each with where it ends. */
export type PackedMask = { values: Uint8Array; ends: Uint32Array }

/**
 * Equal neighbours become one stretch: [7, 7, 0] gives values [7, 0] and ends [2, 3]. An empty
 * mask gives two empty arrays.
 */
export function packMask(mask: Uint8Array): PackedMask {
  let values = new Uint8Array(1024)
  let ends = new Uint32Array(1024)
  let count = 0
  for (let at = 0; at < mask.length;) {
    const value = mask[at] ?? 0
    let end = at + 1
    while (end < mask.length && mask[end] === value) end++
    // Both arrays grow together, from 1024 to 2048 and so on, so one index fits both.
    if (count === values.length) {
      const [longer, further] = [new Uint8Array(count * 2), new Uint32Array(count * 2)]
      longer.set(values)
      further.set(ends)
      ;[values, ends] = [longer, further]
    }
    values[count] = value
    ends[count++] = end
    at = end
  }
  return { values: values.slice(0, count), ends: ends.slice(0, count) }
}

export function unpackMask({ values, ends }: PackedMask): Uint8Array {
  // The last end is also the length of the whole mask.
  const mask = new Uint8Array(ends.at(-1) ?? 0)
  let start = 0
  for (let at = 0; at < ends.length; at++) {
    const end = ends[at] ?? 0
    mask.fill(values[at] ?? 0, start, end)
    start = end
  }
  return mask
}
