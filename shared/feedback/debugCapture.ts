import { addressWithoutSecrets } from '~/packages/core/errors/addressWithoutSecrets'
import { safeSerialize } from './safeSerialize'
import { withoutTokens } from './withoutTokens'

const levels = ['log', 'info', 'warn', 'error', 'debug'] as const

export type DebugLogEntry = {
  timestamp: string
  level: (typeof levels)[number] | 'exception'
  message: string
  stack?: string
  url: string
}

const mostEntries = 200
const longestMessage = 4000
const entries: DebugLogEntry[] = []
let isInstalled = false

/** What the page has logged lately, the oldest first. */
export const getDebugEntries = (): DebugLogEntry[] => [...entries]

function append(level: DebugLogEntry['level'], message: string, error?: unknown): void {
  try {
    const stack = error instanceof Error ? error.stack : undefined
    entries.push({
      timestamp: new Date().toISOString(),
      level,
      message: withoutTokens(message.slice(0, longestMessage)),
      ...(stack && { stack: withoutTokens(stack.slice(0, longestMessage)) }),
      url: addressWithoutSecrets(location.href),
    })
    if (entries.length > mostEntries) entries.shift()
  } catch {
    // Nothing here may disturb the page.
  }
}

const nameOf = (error: unknown) => (error instanceof Error ? `${error.name}: ${error.message}` : undefined)

/** Begins to keep what the console is told and what nobody caught. The console works as before. */
export function installDebugCapture(): void {
  if (isInstalled || typeof window === 'undefined' || typeof console === 'undefined') return
  isInstalled = true
  for (const level of levels) {
    const tell = console[level]
    console[level] = (...values: unknown[]) => {
      try {
        append(level, values.map((value) => safeSerialize(value)).join(' '), level === 'error' ? values[0] : undefined)
      } catch {
        // The console is told all the same.
      }
      tell.apply(console, values)
    }
  }
  window.addEventListener('error', ({ message, error }) => {
    append('exception', message || nameOf(error) || 'error', error)
  })
  window.addEventListener('unhandledrejection', ({ reason }) => {
    append('exception', `UnhandledRejection: ${nameOf(reason) ?? safeSerialize(reason)}`, reason)
  })
}
