/** "1st", "22nd", "13th"; most other languages write "13." */
export function ordinal(day: number, language: string): string {
  if (!language.startsWith('en')) return `${day}.`
  const isTeen = day >= 11 && day <= 13
  const endings: Record<number, string> = { 1: 'st', 2: 'nd', 3: 'rd' }
  return day + ((!isTeen && endings[day % 10]) || 'th')
}
