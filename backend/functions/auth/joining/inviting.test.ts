import { expect, it } from 'vitest'
import { callFunction, newPerson, newTeam, newVisitor, sentTo } from '~/tools/testPeople'

it('mails invitations that let people in, the latest one only, and skips members', async () => {
  const { workspaceId, people } = await newTeam('admin', 'editor')
  const lina = await newPerson('Lina')
  const invite = (emails: string[], role = 'viewer', by = people.admin) =>
    callFunction(by.client, 'invite-members', { workspace_id: workspaceId, emails, role })

  expect(await invite([lina.email], 'viewer', people.editor)).toEqual({ refused: 403 })
  expect(await invite([lina.email], 'owner')).toEqual({ refused: 400 })
  const { invitations, members } = await invite([lina.email.toUpperCase(), lina.email, people.editor.email])
  expect(invitations).toEqual([expect.objectContaining({ email: lina.email })])
  expect(members).toEqual([people.editor.email])
  await invite([lina.email], 'editor')

  const mails = (await sentTo(lina.email)).filter(({ link }) => link?.href.includes('accept-invite'))
  const [latest, former] = mails.map(({ link }) => new URL(link.href).searchParams.get('token') ?? '')
  const accept = async (invitation_token = '') =>
    (await callFunction(lina.client, 'accept-invitation', { invitation_token })).status
  expect(await accept(former)).toBe('withdrawn')
  expect(await accept(latest)).toBe('ok')
  const { data } = await lina.client.from('memberships').select('role').eq('user_id', lina.userId)
  expect(data).toEqual([{ role: 'editor' }])
})

it('signs in once whoever comes with the mail of an invitation, and nobody by its other half', async () => {
  const { workspaceId, people } = await newTeam('admin')
  const email = `${crypto.randomUUID()}@people.example`
  await callFunction(people.admin.client, 'invite-members', {
    workspace_id: workspaceId,
    emails: [email],
    role: 'viewer',
  })
  const [mail] = await sentTo(email)
  const query = new URL(mail!.link.href).searchParams
  const open = async (name: string) => {
    const { data, error } = await newVisitor().auth.verifyOtp({ token_hash: query.get(name) ?? '', type: 'invite' })
    return data.user?.email ?? error?.code
  }
  expect([await open('token'), await open('proof'), await open('proof')]).toEqual(['otp_expired', email, 'otp_expired'])
})
