/** 1 as "a", 26 as "z", 27 as "aa". */
export const letters = (count: number): string =>
  count > 0 ? letters(Math.floor((count - 1) / 26)) + String.fromCharCode(97 + ((count - 1) % 26)) : ''

const signs: [number, string][] = [
  [1000, 'm'],
  [900, 'cm'],
  [500, 'd'],
  [400, 'cd'],
  [100, 'c'],
  [90, 'xc'],
  [50, 'l'],
  [40, 'xl'],
  [10, 'x'],
  [9, 'ix'],
  [5, 'v'],
  [4, 'iv'],
  [1, 'i'],
]

/** 4 as "iv". Of what nobody counts in this way it would never end. */
export function roman(count: number): string {
  if (count > 100_000) return String(count)
  const largest = signs.find(([value]) => value <= count)
  return largest ? largest[1] + roman(count - largest[0]) : ''
}
