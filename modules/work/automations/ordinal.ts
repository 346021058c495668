/** "1st", "22nd", "13th"; some languages write "13.", others the number alone. */
const withDot = /^(de|no|da|fi|pl|sk|sl|sr|tr)\b/

export function ordinal(day: number, language: string): string {
  if (!language.startsWith('en')) return withDot.test(language) ? `${day}.` : String(day)
  const isTeen = day >= 11 && day <= 13
  const endings: Record<number, string> = { 1: 'st', 2: 'nd', 3: 'rd' }
  return day + ((!isTeen && endings[day % 10]) || 'th')
}
