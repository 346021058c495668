import { campaignLetter } from '~/backend/functions/marketing/letters/campaignLetter'
import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { markOf } from '~/backend/server/links/marks'
import type { Message } from '~/backend/server/outbox/sendMessage'

export type PlatformCampaign = {
  id: string
  subject: string
  html_content: string
  from_name: string | null
  reply_to: string | null
  /** Of whoever runs the platform: its address stands below each mail. */
  details: { [field: string]: unknown } | null
}

/** Ends a query for what a letter needs. */
export const platformColumns = `c.id, c.subject, c.html_content, c.from_name, c.reply_to,
  (select setting_value from platform_settings where setting_key = 'company_details') as details`

type Reader = {
  /** A test has none, and counts nothing. */
  id?: string
  email: string
  full_name: string | null
}

/** A mail of the platform for one person, as those of workspaces are. */
export async function platformLetter(
  sql: Sql,
  backend: Pick<Backend, 'address' | 'secrets'>,
  campaign: PlatformCampaign,
  { id, email, full_name }: Reader,
): Promise<Message> {
  const preferences = id ? markOf(backend.secrets, 'platform mail', id).replace('.', '~') : 'test'
  const written = { ...campaign, workspace_id: '', from_email: null, personalization_enabled: true, company: 'Zorvex' }
  const { workspace_id: _, ...letter } = await campaignLetter(sql, backend, written, {
    email,
    full_name,
    preferences,
    recipient_id: id,
  })
  return { ...letter, isOfPlatform: true }
}
