import type { Sql } from '~/backend/server/database/database'
import {
  buildSenderMergeFields,
  type SenderFields,
  type SenderProfile,
  senderPattern,
} from '~/packages/core/marketing/senderFields'

const profileOf = `
  select p.display_name, p.email, p.phone, p.job_title, p.bio, p.linkedin_url, p.twitter_url, p.instagram_url, p.facebook_url, p.meeting_link,
    p.signature, case when p.avatar_url like '/%' then $3 || p.avatar_url else p.avatar_url end as avatar_url
  from profiles p join memberships m on m.user_id = p.user_id and m.workspace_id = $2 where p.user_id = $1`

type Mail = { workspace_id: string; subject: string; html_content: string; plain_text?: string | null }

/** What a mail says of the person who sends it; undefined where it names nothing of them. */
export async function readSender(
  sql: Sql,
  address: string,
  { workspace_id, subject, html_content, plain_text }: Mail,
  userId: string | null | undefined,
): Promise<SenderFields | undefined> {
  const named = [subject, html_content, plain_text ?? ''].some((text) => text.search(senderPattern) >= 0)
  if (!named || !userId) return undefined
  const [profile] = await sql.query<SenderProfile>(profileOf, [userId, workspace_id, address])
  return buildSenderMergeFields(profile)
}
