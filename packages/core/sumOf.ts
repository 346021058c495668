/** Sums of coins: what adding leaves behind the cent goes. */
export const sumOf = (amounts: number[]): number =>
  Math.round(amounts.reduce((sum, amount) => sum + amount, 0) * 10_000) / 10_000
