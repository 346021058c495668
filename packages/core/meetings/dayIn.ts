const weekdays = ['sunday', 'monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday']
const norwegian = ['søndag', 'mandag', 'tirsdag', 'onsdag', 'torsdag', 'fredag', 'lørdag']

/** The next such day after today, as the calendar writes it. */
export function dayIn(sentence: string, today: string): string | null {
  const words = sentence.toLowerCase()
  const date = new Date(`${today}T00:00:00Z`)
  const after = (days: number) => new Date(+date + days * 86_400_000).toISOString().slice(0, 10)
  if (/\btoday\b|i dag/.test(words)) return today
  if (/\btomorrow\b|i morgen/.test(words)) return after(1)
  const weekday = weekdays.findIndex((name, index) => words.includes(name) || words.includes(norwegian[index] ?? '-'))
  return weekday < 0 ? null : after((weekday - date.getUTCDay() + 7) % 7 || 7)
}
