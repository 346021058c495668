import { type BootErrorRecord, bootErrorKey } from '~/packages/core/boot/bootContract'
import { localText } from '~/packages/db/textStore'

/** The application recovers from these by itself. */
const harmless = [
  'ResizeObserver loop',
  'Non-Error promise rejection',
  'AbortError',
  'signal is aborted',
  'This session has ended',
  'Invalid Refresh Token',
  'Invalid API key',
]

/** Refusals come in the language of the person, and are known by their codes. */
const hasEnded = (reason: unknown) => /^(PGRST301|PT401)$/.test(String(Object(reason).code))

/** The first failure stays; only a thrown error takes the place of an uncaught promise, which is often its consequence. */
export function isKept(record: BootErrorRecord, known: BootErrorRecord | undefined): boolean {
  if (harmless.some((words) => record.m.includes(words))) return false
  return !known || (record.k === 'error' && known.k === 'reject')
}

export function storeBootError(record: BootErrorRecord): void {
  window.__bootErr = record
  localText.set(bootErrorKey, JSON.stringify(record).slice(0, 20_000))
}

const stackOf = (reason: unknown) => (reason instanceof Error ? (reason.stack ?? '').slice(0, 8000) : '')

/** Keeps the cause of a start that fails, for the recovery screen and its report. */
export function keepFirstError(): void {
  const keep = (record: BootErrorRecord) => {
    if (!window.__appMounted && isKept(record, window.__bootErr)) storeBootError(record)
  }
  addEventListener('error', ({ message, filename, lineno, colno, error }) => {
    if (!message) return
    keep({
      k: 'error',
      m: message,
      src: filename || '',
      ln: lineno || 0,
      col: colno || 0,
      st: stackOf(error),
      ua: navigator.userAgent,
    })
  })
  addEventListener('unhandledrejection', ({ reason }) => {
    if (hasEnded(reason)) return
    const message = reason instanceof Error ? reason.message : String(reason?.message ?? reason)
    keep({ k: 'reject', m: message, st: stackOf(reason), ua: navigator.userAgent })
  })
}
