import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { beginReview } from './reviewing/beginReview'

const request = v.object({
  action: v.literal('run'),
  mailbox_id: v.pipe(v.string(), v.uuid()),
  /** How many messages at most. */
  limit: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(500)), 500),
  /** Also what was looked at before. Nothing is proposed twice. */
  full: v.optional(v.boolean(), false),
})

type Mailbox = { workspace_id: string; mode: string | null }

/** Has the assistant of a mailbox look at what is new there. It goes on while the person does something else. */
export default edgeFunction(async ({ request: sent, userId, asCaller, asService }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { mailbox_id, limit, full } = await readBody(sent, request)
  const [mailbox] = await asCaller((sql) =>
    sql.query<Mailbox>(
      `select b.workspace_id, s.mode from mail_mailboxes b left join mail_ea_settings s on s.mailbox_id = b.id
       where b.id = $1 and b.id in (select my_mailbox_ids())`,
      [mailbox_id],
    ),
  )
  if (!mailbox) throw new FunctionProblem(403, 'You may not read this mailbox')
  if ((mailbox.mode ?? 'off') === 'off') throw new FunctionProblem(409, 'The assistant of this mailbox is off')
  const { workspace_id: workspaceId } = mailbox
  return asService((sql) => beginReview(sql, { workspaceId, mailboxId: mailbox_id, userId, limit, full }))
})
