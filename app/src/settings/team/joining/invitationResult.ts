import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

export type InvitationResult = {
  id: string
  email: string
  expires_at: string
  short_code: string
  token: string
}

/** An invitation as the backend answers it, by itself or within a record; undefined where it says none. */
export function parseInvitationResult(answer: Json, sentTo: string): InvitationResult | undefined {
  const record = jsonObject(answer)
  const { id, email, expires_at, expiresAt, short_code, token } = record.invitation
    ? jsonObject(record.invitation)
    : record
  const ends = jsonText(expires_at) || jsonText(expiresAt)
  if (!jsonText(id) || !ends) return undefined
  return {
    id: jsonText(id),
    email: jsonText(email) || sentTo,
    expires_at: ends,
    short_code: jsonText(short_code),
    token: jsonText(token),
  }
}
