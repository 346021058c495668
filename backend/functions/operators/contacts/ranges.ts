/** The positions after the first number up to the second one, or all to come. */
export type Range = [after: number, until: number | null]

/**
 * What a run has to bring. Whoever begins where something was left out gets that first, and then what comes after the highest position;
 * from any other position everything comes again.
 */
export function rangesFrom(after: number, gaps: [after: number, until: number][], highest: number): Range[] {
  return after === gaps[0]?.[0] ? [...gaps, [highest, null]] : [[after, null]]
}

/** Ranges in equal parts for several workers, as long as there is a position for each. The last one also takes what is still to come. */
export function shareRanges(ranges: Range[], workers: number, highest: number): Range[][] {
  const closed = ranges.map(([after, until]) => [after, until ?? Math.max(after, highest)] as const)
  const total = closed.reduce((sum, [after, until]) => sum + until - after, 0)
  const part = Math.max(1, Math.ceil(total / workers))
  const shares: Range[][] = []
  let room = 0
  for (const [start, end] of closed) {
    for (let after = start; after < end;) {
      if (room === 0) {
        shares.push([])
        room = part
      }
      const until = Math.min(end, after + room)
      shares.at(-1)?.push([after, until])
      room -= until - after
      after = until
    }
  }
  const last = ranges.at(-1)
  if (last?.[1] !== null) return shares
  const final = shares.at(-1)?.at(-1)
  if (final && final[1] === closed.at(-1)?.[1] && highest > last[0]) final[1] = null
  else if (final) shares.at(-1)?.push(last)
  else shares.push([last])
  return shares
}
