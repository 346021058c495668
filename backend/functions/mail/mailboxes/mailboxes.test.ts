import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam } from '~/tools/testPeople'

it('lets everybody make a mailbox of their own, and administrators those of the team', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const domain = `${crypto.randomUUID()}.example`
  await backendItself()
    .from('email_domains')
    .insert({ workspace_id: workspaceId, domain, status: 'verified' })
    .throwOnError()
  const make = (who: typeof owner, name: string, more: object = {}) => {
    const mailbox = { emailAddress: `${name}@${domain}`, mailboxType: 'personal', ...more }
    return callFunction(who.client, 'mail-admin', { action: 'create_mailbox', workspaceId, data: { mailbox } })
  }
  const shared = { mailboxType: 'shared', justification: 'Customers write there' }
  const { mailbox } = await make(editor, 'Editor')
  expect(mailbox).toMatchObject({ user_id: editor.userId, email_address: `editor@${domain}` })
  expect(await make(owner, 'EDITOR')).toEqual({ refused: 409 })
  expect(await make(editor, 'support', shared)).toEqual({ refused: 403 })
  expect(await make(editor, 'other', { userId: owner.userId })).toEqual({ refused: 403 })
  expect(await make(editor, 'postmaster')).toEqual({ refused: 403 })
  expect(await make(owner, 'support', { ...shared, justification: 'Nine sign ' })).toEqual({ refused: 400 })
  expect(await make(owner, 'x', { emailAddress: 'ceo@bank.example' })).toEqual({ refused: 400 })
  expect(await make(owner, 'support', shared)).toMatchObject({ mailbox: { user_id: null } })

  const own = await make(owner, 'owner')
  const remove = (who: typeof owner, mailboxId: string) =>
    callFunction(who.client, 'mail-admin', { action: 'delete_mailbox', workspaceId, data: { mailboxId } })
  expect(await remove(editor, own.mailbox.id)).toEqual({ refused: 403 })
  expect(await remove(editor, mailbox.id)).toEqual({ deleted: true })
})
