/** Networks with their share, and what that is a day and in all. */
export const shareColumns = 'grid grid-cols-[16px_32px_1fr_88px_88px_88px] items-center gap-x-3'

/** In the order in which networks stand below each other. */
export const shareColors = ['bg-chart-1', 'bg-chart-2', 'bg-chart-3', 'bg-chart-4']

/** Whole amounts need no decimals. */
export const coinsIn = (amount: number): number | undefined => (Number.isInteger(amount) ? 0 : undefined)
