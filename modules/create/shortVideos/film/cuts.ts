/** In seconds. */
export type TimeRange = { start: number; end: number }

/** When something is seen once stretches before it are gone. */
export const timeAfterCuts = (cuts: TimeRange[], time: number): number =>
  cuts.reduce((left, { start, end }) => left - Math.max(0, Math.min(time, end) - start), time)

export const isCutOut = (cuts: TimeRange[], time: number): boolean =>
  cuts.some(({ start, end }) => time >= start && time < end)

/** Of a piece of sound, what is left: from and to which frame, and when that is heard. */
export function leftOfPiece(
  cuts: TimeRange[],
  { timestamp, numberOfFrames, sampleRate }: { timestamp: number; numberOfFrames: number; sampleRate: number },
): { from: number; to: number; time: number }[] {
  const frameAt = (time: number) => Math.min(numberOfFrames, Math.max(0, Math.round((time - timestamp) * sampleRate)))
  const parts: { from: number; to: number }[] = []
  let from = 0
  for (const { start, end } of cuts.toSorted((one, other) => one.start - other.start)) {
    if (frameAt(start) > from) parts.push({ from, to: frameAt(start) })
    from = Math.max(from, frameAt(end))
  }
  if (from < numberOfFrames) parts.push({ from, to: numberOfFrames })
  return parts.map((part) => ({ ...part, time: timeAfterCuts(cuts, timestamp + part.from / sampleRate) }))
}
