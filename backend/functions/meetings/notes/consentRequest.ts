import type { Sql } from '~/backend/server/database/database'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'

export type ConsentRequest = {
  id: string
  workspace_id: string
  user_id: string
  contact_id: string | null
  patient_name: string
  company: string
  workspace: WorkspaceSigns & { name: string }
  /** Who wants to record. */
  person: string | null
  expires_at: string
  status: 'sent' | 'opened' | 'signed'
  is_expired: boolean
}

export async function findConsentRequest(sql: Sql, token: string): Promise<ConsentRequest | undefined> {
  const [request] = await sql.query<ConsentRequest>(
    `select r.*, r.expires_at < now() as is_expired, w.name as company, internal.workspace_signs(w) as workspace, p.display_name as person
     from notetaker_sms_consent_requests r join workspaces w on w.id = r.workspace_id and w.deleted_at is null
       and w.is_suspended is not true left join profiles p on p.user_id = r.user_id
     where r.id = internal.find_consent_request($1) for update of r`,
    [token],
  )
  return request
}
