/*
 * Changes the name, quota or active state of one mailbox and logs what happened. The row is read
 * first, because the log needs its address and its earlier state. Fields left out of the request
 * keep their values.
 */
import * as v from 'valibot'
import type { Who } from '~/backend/functions/mail/mailboxes/mailboxes'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { writeMailLog } from './writeMailLog'

export const mailboxChange = v.strictObject({
  mailboxId: v.pipe(v.string(), v.uuid()),
  displayName: v.optional(v.nullable(v.pipe(v.string(), v.trim(), v.maxLength(100)))),
  /** Null for no limit. */
  quotaMb: v.optional(v.nullable(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(10_000_000)))),
  isActive: v.optional(v.boolean()),
})

/** Changes a mailbox of the workspace. One that is switched off keeps its mail, and gets none. */
export async function changeMailbox(
  { asService }: FunctionCall,
  who: Who,
  { mailboxId, displayName, quotaMb, isActive }: v.InferOutput<typeof mailboxChange>,
) {
  return asService(async (sql) => {
    // `for update` locks the row, so that a simultaneous change cannot slip in between reading the
    // old state and writing the new one.
    const [before] = await sql.query<{ is_active: boolean; email_address: string }>(
      `select is_active, email_address from mail_mailboxes
       where workspace_id = $1 and id = $2 and mailbox_type is distinct from 'external' for update`,
      [who.workspaceId, mailboxId],
    )
    if (!before) throw new FunctionProblem(404, 'This mailbox no longer exists')
    // Null is a real value for name and quota, so a separate flag says whether each was given.
    // Leaving out `quotaMb` keeps 500, while null removes the limit. An empty name is stored as
    // null.
    const [mailbox] = await sql.query<{ id: string }>(
      `update mail_mailboxes set display_name = case when $2 then $3 else display_name end,
         quota_mb = case when $4 then $5::int else quota_mb end, is_active = coalesce($6, is_active) where id = $1 returning *`,
      [
        mailboxId,
        displayName !== undefined,
        displayName || null,
        quotaMb !== undefined,
        quotaMb ?? null,
        isActive ?? null,
      ],
    )
    // Sending the state that the mailbox already has is logged as an ordinary change, not as a
    // switch.
    const isSwitched = isActive !== undefined && isActive !== before.is_active
    const action = !isSwitched ? 'mailbox_changed' : isActive ? 'mailbox_switched_on' : 'mailbox_switched_off'
    const metadata = { email_address: before.email_address, ...(quotaMb !== undefined && { quota_mb: quotaMb }) }
    await writeMailLog(sql, who, action, metadata, mailboxId)
    return mailbox
  })
}
