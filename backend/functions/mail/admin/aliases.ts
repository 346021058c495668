/*
 * Adds further addresses to a mailbox and takes them away again, entering each actual change in
 * the mail log. An address is checked against the workspace and then held before it is inserted.
 */
import * as v from 'valibot'
import { holdAddress, refuseForeign, type Who } from '~/backend/functions/mail/mailboxes/mailboxes'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { mailAddress } from './groups'
import { writeMailLog } from './writeMailLog'

export const aliasToAdd = v.strictObject({ emailAddress: mailAddress, mailboxId: v.pipe(v.string(), v.uuid()) })

/** Gives a mailbox one more address. */
export async function addAlias(
  call: FunctionCall,
  who: Who,
  { emailAddress, mailboxId }: v.InferOutput<typeof aliasToAdd>,
) {
  const { workspaceId, userId } = who
  await refuseForeign(call, workspaceId, emailAddress)
  return call.asService(async (sql) => {
    await holdAddress(sql, emailAddress, undefined, true)
    // The insert takes its row from `mail_mailboxes`, so a mailbox that is external, unknown or in
    // another workspace yields no row and ends in the 404 below.
    const [alias] = await sql.query<{ id: string }>(
      `insert into mail_aliases (workspace_id, created_by, email_address, mailbox_id)
       select $1, $2, $3, id from mail_mailboxes
       where workspace_id = $1 and id = $4 and mailbox_type is distinct from 'external' returning *`,
      [workspaceId, userId, emailAddress, mailboxId],
    )
    if (!alias) throw new FunctionProblem(404, 'This mailbox no longer exists')
    await writeMailLog(sql, who, 'alias_created', { address: emailAddress }, mailboxId)
    return alias
  })
}

export async function removeAlias({ asService }: FunctionCall, who: Who, id: string) {
  return asService(async (sql) => {
    // Comparing the id as text lets a malformed id match nothing instead of raising a cast error.
    const [gone] = await sql.query<{ address: string; mailbox_id: string }>(
      'delete from mail_aliases where workspace_id = $1 and id::text = $2 returning email_address as address, mailbox_id',
      [who.workspaceId, id],
    )
    // A repeated removal finds no row, writes no log entry and still reports success.
    if (gone) await writeMailLog(sql, who, 'alias_deleted', { address: gone.address }, gone.mailbox_id)
    return { deleted: true }
  })
}
