/*
 * Mails a visitor the replies in a chat that they have not seen, joined into one letter. Reading
 * the chat, marking the replies and handing over the letter share one finishing step. Without an
 * address or an unread reply, nothing is changed or sent.
 */
import * as v from 'valibot'
import { addressIn, openChat } from '~/backend/functions/support/chat/keepChat'
import { type Reply, repliesOf } from '~/backend/functions/support/chat/readWaiting'
import { promptJob } from '~/backend/server/jobs/job'
import { letterTo } from '~/backend/server/mail/letterTo'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'

const keep = `update hub_communication_logs set metadata = jsonb_set(metadata, '{pending_human_replies}', $2) where id = $1`
const companyOf = 'select name from workspaces where id = $1'

/** What a colleague wrote in a chat that its visitor has left goes to the address that they gave there. It stays in the chat, too. */
export default promptJob(v.object({ id: v.string(), workspace_id: v.string() }), ({ id, workspace_id }, { finish }) =>
  finish(async (sql) => {
    const address = await addressIn(sql, id)
    if (!address) return
    const replies = repliesOf(await openChat(sql, workspace_id, id))
    // A reply counts as unread until it was delivered in the chat or has gone out by mail.
    const isUnread = ({ delivered_at, is_mailed }: Reply) => !delivered_at && !is_mailed
    const unread = replies.filter(isUnread)
    if (unread.length === 0) return
    // The whole list is written back, as the update replaces it: the unread ones alone would drop
    // all others from the chat. Replies already delivered get the mark, too.
    await sql.query(keep, [id, JSON.stringify(replies.map((reply) => ({ ...reply, is_mailed: true })))])
    const [company] = await sql.query<{ name: string }>(companyOf, [workspace_id])
    const { t } = await letterTo(sql, workspace_id, address)
    await sendToCustomer(sql, workspace_id, address, {
      subject: t('letters:chat.missed', 'Message from {{name}}', { name: company?.name ?? '' }),
      text: unread.map(({ content }) => content).join('\n\n'),
    })
  }),
)
