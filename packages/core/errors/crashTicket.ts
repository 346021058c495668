import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'
import { omnarFetch } from '~/packages/db/omnarFetch'
import { backendKey, functionsAddress } from '~/packages/db/backendSettings'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { addressWithoutSecrets } from './addressWithoutSecrets'
import { buildTicketDetailsText, type CrashTicketInput } from './errorReport'

export type CrashTicketResult = 'sent' | 'sent_unattributed' | 'failed'

export function crashTicket(input: CrashTicketInput, language: string) {
  const url = input.url && addressWithoutSecrets(input.url)
  const message = input.errorMessage?.slice(0, 120) ?? 'Unexpected error'
  return {
    subject: input.errorId ? `[${input.errorId}] ${message}` : message,
    comment: `A part of the application stopped with an error.\n\n${buildTicketDetailsText({ ...input, url })}`,
    type: 'live_bug',
    priority: 'high',
    user_locale: language,
    session_info: { page_url: url, user_agent: input.userAgent },
  }
}

/** Files the failure with support: in the person's name, or without one for a visitor. Never throws. */
export async function submitCrashTicket(input: CrashTicketInput): Promise<CrashTicketResult> {
  try {
    const body = crashTicket(input, navigator.language)
    if (getOmnarSession()?.user_id) {
      const answer = await omnarFetch('submit-support-ticket', { body })
      return answer.ok ? 'sent' : 'failed'
    }
    const answer = await fetch(`${functionsAddress}/submit-support-ticket`, {
      method: 'POST',
      headers: edgeFunctionHeaders(backendKey),
      body: JSON.stringify(body),
    })
    return answer.ok ? 'sent_unattributed' : 'failed'
  } catch {
    return 'failed'
  }
}
