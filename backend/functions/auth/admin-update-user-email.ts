import * as v from 'valibot'
import { accountByEmail, accountById } from '~/backend/server/auth/accounts'
import { email } from '~/backend/server/auth/authCall'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { textsForPerson } from '~/backend/server/notices/inReadersLanguage'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { mailAddressLink } from './joining/newAddress'
import { memberForAdministrator } from './joining/memberForAdministrator'

const id = v.pipe(v.string(), v.uuid())
const wish = v.object({ workspaceId: id, targetUserId: id, newEmail: email })

/**
 * Gives a member another address to sign in with. Whoever has an address can get into its account, so this is only for
 * people who belong nowhere else; the new address confirms, and the old one is told.
 */
export default edgeFunction(async (call) => {
  const { workspaceId, targetUserId, newEmail } = await readBody(call.request, wish)
  const member = await memberForAdministrator(call, workspaceId, targetUserId)
  if (targetUserId === call.userId) return { error: 'Another administrator can change your address' }
  const [own] = await call.asCaller((sql) =>
    sql.query<{ is_mine: boolean; is_allowed: boolean }>(
      'select is_mine_to_manage($1) as is_mine, may_open_account($1) as is_allowed',
      [targetUserId],
    ),
  )
  return call.asService(async (sql) => {
    const account = await accountById(sql, targetUserId)
    const provider = account?.raw_app_meta_data.providers?.find((name) => name !== 'email')
    if (provider) return { isSSO: true, provider }
    const elsewhere = await sql.query(
      `select from memberships m join workspaces w on w.id = m.workspace_id
       where m.user_id = $1 and m.workspace_id <> $2 and m.left_at is null and w.deleted_at is null`,
      [targetUserId, workspaceId],
    )
    if (!own?.is_mine || elsewhere.length > 0) {
      return { error: 'Only they can change this: their account is used in other workspaces, too' }
    }
    if (!own.is_allowed) return { error: 'You may not give more rights than you have' }
    if (newEmail === account?.email.toLowerCase()) return { error: 'This is their address already' }
    if (await accountByEmail(sql, newEmail)) return { error: 'Somebody else uses this address' }
    await sql.query('update auth.users set email_change = $2 where id = $1', [targetUserId, newEmail])
    await mailAddressLink(sql, targetUserId, newEmail, call.backend)
    const t = await textsForPerson(sql, targetUserId)
    const { sender, workspace } = member
    await sendMessage(sql, {
      kind: 'mail',
      to: member.email,
      isOfPlatform: true,
      subject: t('notices:addressChanges', 'Your sign-in address is about to change'),
      text: t(
        'notices:addressChangesText',
        '{{sender}} of {{workspace}} gave your account the address {{address}}. It counts once it is confirmed there. If this is wrong, write to {{sender}} now.',
        { sender, workspace, address: newEmail },
      ),
    })
    return { waitsFor: newEmail }
  })
})
