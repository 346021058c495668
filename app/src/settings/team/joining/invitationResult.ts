import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

export type InvitationResult = {
  id: string
  email: string
  expires_at: string
  short_code: string
  token: string
}

const textOf = (value: unknown): string => (typeof value === 'string' ? value : '')

/** An invitation as the backend answers it, by itself or within a record; undefined where it says none. */
export function parseInvitationResult(answer: Json, sentTo: string): InvitationResult | undefined {
  const record = jsonObject(answer)
  const { id, email, expires_at, expiresAt, short_code, token } = record.invitation
    ? jsonObject(record.invitation)
    : record
  const ends = textOf(expires_at) || textOf(expiresAt)
  if (!textOf(id) || !ends) return undefined
  return {
    id: textOf(id),
    email: textOf(email) || sentTo,
    expires_at: ends,
    short_code: textOf(short_code),
    token: textOf(token),
  }
}
