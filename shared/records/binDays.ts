const daysKept = 30
const dayLength = 24 * 3_600_000

/** When something that was deleted goes for good. */
export const endOfBin = (deletedAt: string): Date => new Date(Date.parse(deletedAt) + daysKept * dayLength)

/** Whole days until then; 0 for what goes next, or stays because others need it. */
export const daysLeftInBin = (deletedAt: string, now: Date): number =>
  Math.min(daysKept, Math.max(0, Math.ceil((endOfBin(deletedAt).getTime() - now.getTime()) / dayLength)))
