import type { User } from '@supabase/supabase-js'
import { backendClient } from '~/packages/db/backendClient'
import { localText, readJson, type TextStore } from '~/packages/db/textStore'
import { readTokenClaims } from '~/packages/db/tokenClaims'

type Method = 'otp' | 'password' | 'oauth' | 'unknown'

/** How the person signed in. The code of an authenticator came on top of that and does not count. */
export function tokenSignInMethod(accessToken: string): Method {
  const amr = readTokenClaims(accessToken)?.amr
  if (!Array.isArray(amr) || amr.length === 0) return 'unknown'
  const methods = amr
    .map((entry: { method?: unknown } | null) => String(entry?.method))
    .filter((name) => name !== 'totp')
  if (methods.some((name) => name.includes('otp'))) return 'otp'
  return methods.some((name) => name.includes('password')) ? 'password' : 'oauth'
}

const snoozeDays = 14
const snooze = snoozeDays * 24 * 3_600_000

type PromptRecord = { state: 'set' | 'never' } | { state: 'snoozed_until'; until: number }

const keyOf = (userId: string) => `zorvex:password_prompt:${userId}`
const keep = (userId: string, record: PromptRecord) => localText.set(keyOf(userId), JSON.stringify(record))

/** Whether a person who signs in by mail may be offered a password, as far as the account and the browser know. */
export function mayOfferPassword(
  { id, app_metadata: app, user_metadata: person }: User,
  method: Method,
  now: Date,
  store: TextStore = localText,
): boolean {
  const providers: string[] = app.providers ?? [app.provider ?? 'email']
  if (method !== 'otp' || providers.some((provider) => provider !== 'email')) return false
  if (person.has_password === true || person.password_prompt_never === true) return false
  if (now.getTime() - Date.parse(person.password_prompt_dismissed_at ?? '') < snooze) return false
  const record = readJson<PromptRecord>(store.get(keyOf(id)))
  return !record || (record.state === 'snoozed_until' && record.until <= now.getTime())
}

const { auth } = backendClient

export type PromptDecision = { show: false } | { show: true; userId: string }

/** Decides about the offer of a password; where anything is unclear there is none. */
export async function shouldPromptSetPassword(now = new Date()): Promise<PromptDecision> {
  try {
    const { session } = (await auth.getSession()).data
    if (!session || !mayOfferPassword(session.user, tokenSignInMethod(session.access_token), now))
      return { show: false }
    const { data: hasPassword } = await backendClient.rpc('current_user_has_password')
    if (!hasPassword) return { show: true, userId: session.user.id }
    void auth.updateUser({ data: { has_password: true } })
  } catch {
    // Nobody misses an offer.
  }
  return { show: false }
}

export const notePasswordSet = (userId: string): boolean => keep(userId, { state: 'set' })

/** "Not now": the offer comes back in two weeks, on every device. */
export function snoozePasswordPrompt(userId: string, now = new Date()): void {
  keep(userId, { state: 'snoozed_until', until: now.getTime() + snooze })
  void auth.updateUser({ data: { password_prompt_dismissed_at: now.toISOString() } })
}

export function refusePasswordPrompt(userId: string): void {
  keep(userId, { state: 'never' })
  void auth.updateUser({ data: { password_prompt_never: true } })
}
