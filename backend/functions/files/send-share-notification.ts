/*
 * Sends the mail for a share that waits for one. The share is first read as the caller, then the
 * hourly limits are taken, and only then is the share claimed and the message handed on.
 * `mail_from` carries the state: it holds the sender while a mail is due and null afterwards. A
 * new mail for the same share therefore needs that column set again.
 */
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { linkSecret } from '~/backend/server/links/linkSecret'
import { fullAddress } from '~/backend/server/mail/fullAddress'
import { letterTo } from '~/backend/server/mail/letterTo'
import { sendMessage } from '~/backend/server/outbox/sendMessage'

const body = v.object({ share_id: v.pipe(v.string(), v.uuid()) })

const hour = 60 * 60_000
/**
 * At most 50 mails an hour for one person, and below 300 for a whole workspace.
 */
const mailsOfPerson = sharedLimiter('shared outside', 50, hour)
const mailsOfWorkspace = sharedLimiter('shared outside by all', 300, hour)

type Share = {
  workspace_id: string
  shared_with_email: string
  message: string | null
  share_link_id: string
  name: string
  sharer: string
  company: string
}

/** Tells somebody outside, by one mail each time, what the caller has shared with them. What it says stands in the share. */
export default edgeFunction(async (call) => {
  const { userId, backend } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { share_id } = await readBody(call.request, body)
  // A share of somebody else, one whose mail has gone out and one whose link is no longer live all
  // give no row, and so the same 404.
  const [share] = await call.asCaller((sql) =>
    sql.query<Share>(
      `select e.workspace_id, e.shared_with_email, e.message, e.share_link_id, coalesce(f.name, a.name) as name,
        coalesce(nullif(p.display_name, ''), p.email, 'A teammate') as sharer, w.name as company
      from external_shares e join workspaces w on w.id = e.workspace_id join share_links l on l.id = e.share_link_id left join folders f on f.id = l.folder_id
        left join assets a on a.id = l.asset_id left join profiles p on p.user_id = e.mail_from
      where e.id = $1 and e.mail_from = auth.uid() and is_link_live('file', l.id)`,
      [share_id],
    ),
  )
  if (!share) throw new FunctionProblem(404, 'There is no such share')
  // The workspace's count is touched only if the person still had a mail left.
  const isLeft = await call.asService(
    async (sql) => (await mailsOfPerson.take(sql, userId)) && (await mailsOfWorkspace.take(sql, share.workspace_id)),
  )
  if (!isLeft) throw new FunctionProblem(429, 'Too many emails. Try again in an hour')
  await call.asService(async (sql) => {
    // Reading the share above does not reserve it. Of two requests at once, only one finds
    // `mail_from` still set and gets a row back; the other sends nothing, yet also answers with
    // success.
    const sent = 'update external_shares set mail_from = null where id = $1 and mail_from = $2 returning id'
    // Another click was faster.
    if ((await sql.query(sent, [share_id, userId])).length === 0) return
    const secret = await linkSecret(sql, backend.secrets, { kind: 'file', id: share.share_link_id })
    const [own] = await sql.query<{ address: string | null }>('select internal.address_of_member($1, $2) as address', [
      share.workspace_id,
      userId,
    ])
    const { t } = await letterTo(sql, share.workspace_id, share.shared_with_email, { sender: userId })
    const subject = t('letters:shared.subject', '{{person}} shared “{{name}}” with you', {
      person: share.sharer,
      name: share.name,
    })
    // Replies go to the sharer if an address is found; otherwise the headers are left out. Without
    // a message the subject is also the text.
    await sendMessage(sql, {
      kind: 'mail',
      to: share.shared_with_email,
      workspace_id: share.workspace_id,
      company: share.company,
      subject,
      ...(own?.address && {
        headers: { to: share.shared_with_email, 'reply-to': fullAddress(share.sharer, own.address) },
      }),
      text: share.message ? `${subject}:\n\n${share.message}` : subject,
      link: { label: t('letters:shared.open', 'Open'), href: `${backend.address}/p/f/${secret}` },
    })
  })
  return { success: true }
})
