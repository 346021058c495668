import { omnarFetch } from '~/packages/db/omnarFetch'

type Answer = { success?: boolean; data?: unknown; error?: string }

export type SmsAction =
  | { action: 'send'; params: { to: string; body: string; from?: string } }
  | { action: 'send-verification'; params: { to: string; channel: string } }
  | { action: 'verify-code'; params: { to: string; code: string } }

/** Asks the platform's gateway for something that has to do with text messages, and answers its result. */
export async function callSmsGateway({ action, params }: SmsAction): Promise<unknown> {
  const answer = await omnarFetch('omnar-platform-gateway', { body: { service: 'sms', action, params } })
  const said: Answer = (await answer.json().catch(() => ({}))) ?? {}
  if (!answer.ok) throw new Error(said.error || `SMS gateway HTTP ${answer.status}`)
  if (said.success !== true) throw new Error(said.error || 'SMS service request failed')
  return said.data
}
