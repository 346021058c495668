const week = 604_800_000

/** The number of the week for which a growth plan holds. A new one begins on Thursday. */
export const planWeek = (now = Date.now()): number => Math.floor(now / week)
