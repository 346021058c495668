import { createHmac, randomBytes } from 'node:crypto'
import type { Backend } from '~/backend/server/backend'

const secretIn = (request: Request) =>
  /(?:^|;\s*)signup_browser=([\w-]{32})(?:;|$)/.exec(request.headers.get('cookie') ?? '')?.[1]

const markOf = (secret: string, { secrets }: Backend) =>
  createHmac('sha256', secrets.signingKey).update(`browser:${secret}`).digest('base64url')

/** Tells whether two requests came from one browser, without naming it; undefined for one that began no sign-up. */
export function browserOf(request: Request, backend: Backend): string | undefined {
  const secret = secretIn(request)
  return secret && markOf(secret, backend)
}

/** Marks the browser in which somebody signs up. A form of another site cannot send JSON, and marks none. */
export function markBrowser(request: Request, backend: Backend): { browser?: string; headers: Record<string, string> } {
  if (!request.headers.get('content-type')?.startsWith('application/json')) return { headers: {} }
  const secret = secretIn(request) ?? randomBytes(24).toString('base64url')
  const secure = backend.address.startsWith('https:') ? '; Secure' : ''
  const cookie = `signup_browser=${secret}; Path=/; Max-Age=604800; HttpOnly; SameSite=Lax${secure}`
  return { browser: markOf(secret, backend), headers: { 'set-cookie': cookie } }
}
