/*
 * Validates, saves and deletes mail groups, which pass mail on to members of the workspace and to
 * people outside. Saving first settles whether the address may be used, then holds it, checks the
 * members and writes the row. Saves and actual deletions are entered in the mail log.
 */
import * as v from 'valibot'
import { holdAddress, refuseForeign, type Who } from '~/backend/functions/mail/mailboxes/mailboxes'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { mailable } from '~/backend/server/mail/mailable'
import { writeMailLog } from './writeMailLog'

export const mailAddress = v.pipe(v.string(), v.trim(), v.toLowerCase(), v.maxLength(254), mailable())

/**
 * A change sends the whole group, not just the differences. An optional field left out takes its
 * default, and the update writes that: renaming a group without `autoReplyEnabled` switches its
 * automatic reply off.
 */
export const groupToSave = v.strictObject({
  /** Of the group that is changed. */
  id: v.optional(v.pipe(v.string(), v.uuid())),
  name: v.pipe(v.string(), v.trim(), v.minLength(1, 'Give the group a name'), v.maxLength(100)),
  emailAddress: mailAddress,
  memberIds: v.pipe(v.array(v.pipe(v.string(), v.uuid())), v.maxLength(1000)),
  assignmentMode: v.optional(v.picklist(['broadcast']), 'broadcast'),
  description: v.optional(v.nullable(v.pipe(v.string(), v.trim(), v.maxLength(1000))), null),
  externalMembers: v.optional(
    v.pipe(v.array(mailAddress), v.maxLength(50, 'A group has at most 50 people outside')),
    [],
  ),
  allowedSenders: v.optional(v.picklist(['anyone', 'workspace', 'members']), 'anyone'),
  autoReplyEnabled: v.optional(v.boolean(), false),
  autoReplyMessage: v.optional(v.nullable(v.pipe(v.string(), v.trim(), v.maxLength(5000))), null),
})

/** What others would hand back to the group. */
async function refuseGroups(sql: Sql, addresses: string[]): Promise<void> {
  // The search is not limited to one workspace, so a group of another company is refused as well.
  // One match is enough, since the message names a single address.
  const [inner] = await sql.query<{ email_address: string }>(
    'select email_address from mail_groups where email_address = any ($1) limit 1',
    [addresses],
  )
  if (inner) throw new FunctionProblem(400, `${inner.email_address} is a group itself. Add its people`)
}

/** Makes a group, or changes one. */
export async function saveGroup(
  call: FunctionCall,
  { workspaceId, userId }: Who,
  group: v.InferOutput<typeof groupToSave>,
) {
  const { id, emailAddress, memberIds, externalMembers } = group
  if (memberIds.length + externalMembers.length === 0) throw new FunctionProblem(400, 'Add at least one person')
  // The address that it has stays good once the company has a domain of its own.
  const [same] = await call.asService((sql) =>
    sql.query('select id from mail_groups where workspace_id = $1 and id = $2 and email_address = $3', [
      workspaceId,
      id ?? null,
      emailAddress,
    ]),
  )
  // For a new group `id` is null, which equals nothing in SQL, so its address goes through this
  // check. Only a group keeping its present address skips it.
  if (!same) await refuseForeign(call, workspaceId, emailAddress)
  return call.asService(async (sql) => {
    // The group's own id is passed along, since a changed group may already hold this address.
    await holdAddress(sql, emailAddress, id)
    await refuseGroups(sql, externalMembers)
    // Keeps only people with a live membership in this workspace. Other ids are dropped without an
    // error.
    const members = await sql.query<{ user_id: string }>(
      'select user_id from memberships m where workspace_id = $1 and user_id = any ($2) and is_live(m)',
      [workspaceId, memberIds],
    )
    // Both statements below use these ten values as $1 to $10, so their order must match the
    // placeholders. $11 is the group's id in the update and the creator in the insert. Duplicate
    // outside addresses are removed here.
    const values = [
      workspaceId,
      group.name,
      emailAddress,
      members.map(({ user_id }) => user_id),
      group.assignmentMode,
      group.description || null,
      [...new Set(externalMembers)],
      group.allowedSenders,
      group.autoReplyEnabled,
      group.autoReplyMessage || null,
    ]
    const [saved] = id
      ? await sql.query<{ id: string }>(
          `update mail_groups set name = $2, email_address = $3, member_ids = $4, assignment_mode = $5, description = $6,
             external_members = $7, allowed_senders = $8, auto_reply_enabled = $9, auto_reply_message = $10
           where workspace_id = $1 and id = $11 returning *`,
          [...values, id],
        )
      : await sql.query<{ id: string }>(
          `insert into mail_groups (workspace_id, name, email_address, member_ids, assignment_mode, description, external_members,
             allowed_senders, auto_reply_enabled, auto_reply_message, created_by)
           values ($1, $2, $3, $4, $5, $6, $7, $8, $9, $10, $11) returning *`,
          [...values, userId],
        )
    // Reached when an update matches nothing, because the group was deleted or belongs to another
    // workspace.
    if (!saved) throw new FunctionProblem(404, 'This group no longer exists')
    await writeMailLog(sql, { workspaceId, userId }, id ? 'group_changed' : 'group_created', { address: emailAddress })
    return saved
  })
}

export async function deleteGroup({ asService }: FunctionCall, who: Who, id: string) {
  return asService(async (sql) => {
    // Deleting a group that is already gone succeeds too, but leaves no log entry.
    const [gone] = await sql.query<{ address: string }>(
      'delete from mail_groups where workspace_id = $1 and id::text = $2 returning email_address as address',
      [who.workspaceId, id],
    )
    if (gone) await writeMailLog(sql, who, 'group_deleted', gone)
    return { deleted: true }
  })
}
