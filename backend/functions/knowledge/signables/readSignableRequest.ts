import type { Secrets } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { readMark } from '~/backend/server/links/marks'
import type { SignableField } from '~/packages/core/knowledge/signableDocument'
import type { SignableState } from '~/packages/core/signing/openedSignable'

/** The document of one person, with what its link needs to know. */
export type StoredRequest = {
  id: string
  workspace_id: string
  status: string
  document: string
  name: string
  email: string
  html_content: string
  placeholders: SignableField[]
  answers: Record<string, string> | null
  message: string | null
  last_day: string
  signed_at: string | null
  is_over: boolean
  needs_code: boolean
  workspace: string
  country: string | null
  sender: { name: string; email: string | null }
}

const read = `
  select r.id, r.workspace_id, r.status, r.document_name as document, r.recipient_name as name, r.recipient_email as email, r.html_content,
    r.placeholders, r.answers, r.message, r.valid_until::text as last_day, r.signed_at, internal.is_signable_over(r) as is_over,
    r.require_verification as needs_code, coalesce(nullif(w.settings ->> 'branding_company_name', ''), w.name) as workspace,
    internal.country_of(w.id) as country,
    jsonb_build_object('name', coalesce(p.display_name, w.name), 'email', u.email) as sender
  from signable_requests r join workspaces w on w.id = r.workspace_id left join profiles p on p.user_id = r.created_by
    left join auth.users u on u.id = r.created_by
  where r.id = $1`

/** `isHeld` keeps the request as it is until the transaction ends. */
export async function readSignableRequest(sql: Sql, id: string, isHeld = false): Promise<StoredRequest> {
  if (isHeld) await sql.query('select id from signable_requests where id = $1 for update', [id])
  const [request] = await sql.query<StoredRequest>(read, [id])
  if (!request) throw new Error('The document is gone')
  return request
}

/** Whether a recipient has confirmed their address lately, by the mark that their page was given for it. */
export async function isAddressProven(
  sql: Sql,
  secrets: Secrets,
  { id }: StoredRequest,
  proof: string | null | undefined,
): Promise<boolean> {
  const event = readMark(secrets, 'proposal proven', proof)
  if (!event) return false
  const [known] = await sql.query(
    `select from signable_request_events where id = $1 and request_id = $2 and kind = 'verified' and created_at > now() - interval '4 hours'`,
    [event, id],
  )
  return known !== undefined
}

/** What the link of a request leads to now. */
export function signableStateOf({ status, is_over, needs_code }: StoredRequest, isProven: boolean): SignableState {
  if (status === 'signed' || status === 'declined' || status === 'cancelled') return status
  if (status === 'expired' || is_over) return 'expired'
  return needs_code && !isProven ? 'code' : 'open'
}
