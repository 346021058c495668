const write = (value: number, unit: 'hour' | 'minute' | 'second', language: string) =>
  new Intl.NumberFormat(language, { style: 'unit', unit, unitDisplay: 'long' }).format(value)

/** A length in words: seconds of a short one, then minutes and hours. */
export function writeLength(seconds: number, language: string): string {
  if (seconds < 60) return write(seconds, 'second', language)
  const minutes = Math.round(seconds / 60)
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60]
  if (hours === 0) return write(minutes, 'minute', language)
  return [write(hours, 'hour', language), ...(rest ? [write(rest, 'minute', language)] : [])].join(' ')
}
