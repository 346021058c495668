import { addressWithoutSecrets } from './addressWithoutSecrets'

/** The number by which support finds a failure: "ERR-MJUOHS00". */
export function createErrorId(time: Date): string {
  return `ERR-${time.getTime().toString(36).toUpperCase()}`
}

export type CaughtError = {
  errorId: string
  /** The region of the page that failed; absent for a whole page. */
  section?: string
  error: unknown
  componentStack?: string | null
  lastAction?: string | null
  capturedAt?: string
}

const absent = 'N/A'

/** What the person copies for support: the failure, and the browser it happened in. */
export function buildErrorReportText({ errorId, section, error, ...caught }: CaughtError): string {
  const page = globalThis.window
  const agent = globalThis.navigator
  const { name, message, stack } = (typeof error === 'string' ? { message: error } : (error ?? {})) as Partial<Error>
  const address = page && addressWithoutSecrets(page.location.href)
  const size = page && `${page.innerWidth}x${page.innerHeight} (DPR ${page.devicePixelRatio || 1})`
  const network = typeof agent?.onLine === 'boolean' ? (agent.onLine ? 'online' : 'offline') : absent
  return [
    `Error ID: ${errorId}`,
    `Section: ${section ?? 'Route'}`,
    `URL: ${address ?? absent}`,
    `Route: ${address && URL.canParse(address) ? new URL(address).pathname : absent}`,
    `Time: ${caught.capturedAt ?? new Date().toISOString()}`,
    `App Mode: ${import.meta.env.MODE}`,
    `Viewport: ${size ?? absent}`,
    `Language: ${agent?.language ?? absent}`,
    `Network: ${network}`,
    `User Agent: ${agent?.userAgent ?? absent}`,
    ...(caught.lastAction ? [`Last action: ${caught.lastAction}`] : []),
    '',
    `Error: ${name || 'Unknown'}: ${message || 'No message'}`,
    ...(stack ? ['', 'Stack Trace:', stack] : []),
    ...(caught.componentStack ? ['', 'Component Stack:', caught.componentStack.trim()] : []),
  ].join('\n')
}

export type CrashTicketInput = {
  errorId?: string
  errorName?: string
  errorMessage?: string
  errorStack?: string
  url?: string
  userAgent?: string
  timestamp?: string
  lastAction?: string
}

/** The facts of a failure as support reads them in the ticket. */
export function buildTicketDetailsText(input: CrashTicketInput): string {
  const { errorName, errorMessage, errorStack } = input
  const facts: [string, string | undefined][] = [
    ['Error ID', input.errorId],
    ['URL', input.url],
    ['Time', input.timestamp],
    ['User Agent', input.userAgent],
    ['Last action', input.lastAction],
  ]
  return [
    'Technical details (please keep):',
    ...facts.filter(([, value]) => value).map(([name, value]) => `${name}: ${value}`),
    ...(errorName || errorMessage ? ['', `Error: ${errorName || 'Error'}: ${errorMessage ?? ''}`] : []),
    ...(errorStack ? ['', 'Stack:', errorStack] : []),
  ].join('\n')
}
