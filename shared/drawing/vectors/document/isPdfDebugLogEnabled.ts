const levels = ['ERROR', 'WARN', 'INFO', 'DEBUG'] as const
type LogLevel = (typeof levels)[number]

/** Whether whoever looks into a file wants to read so much in the console: `?pdfDebug=true&pdfLogLevel=info`. */
export function isPdfDebugLogEnabled(level: LogLevel = 'INFO'): boolean {
  if (typeof window === 'undefined') return false
  try {
    const asked = new URLSearchParams(window.location.search)
    const isOn = [asked.get('pdfDebug'), localStorage.getItem('pdfDebug')].includes('true')
    const wanted = (asked.get('pdfLogLevel') ?? localStorage.getItem('pdfLogLevel') ?? 'ERROR').toUpperCase()
    const rank = Math.max(
      0,
      levels.findIndex((one) => one === wanted),
    )
    return isOn && rank >= levels.indexOf(level)
  } catch {
    return false
  }
}
