import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, sentTo } from '~/tools/testPeople'

const newAddress = () => `${crypto.randomUUID()}@kiln.example`
const otherThan = (code: string) => (code === '111111' ? '222222' : '111111')

async function newWorkspace() {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const ask = (name: string, body: object, who: 'owner' | 'editor' = 'owner') =>
    callFunction(people[who].client, name, { workspaceId, ...body })
  return {
    workspaceId,
    ownerEmail: people.owner.email,
    send: (email: string, who?: 'editor') => ask('send-workspace-verification', { email }, who),
    verify: (code: string, who?: 'editor') => ask('verify-workspace-email', { code }, who),
    codeFor: async (email: string) => (await sentTo(email))[0]?.code ?? '',
    isConfirmed: async (p_email: string) => {
      const asked = people.editor.client.rpc('is_workspace_email_confirmed', { p_workspace_id: workspaceId, p_email })
      return (await asked.throwOnError()).data
    },
  }
}

it('confirms the address that the code went to, and that one alone', async () => {
  const { send, verify, codeFor, isConfirmed, ownerEmail } = await newWorkspace()
  const email = newAddress()
  expect(await send(email, 'editor')).toEqual({ refused: 403 })
  const answers = await Promise.all([send(email), send(email.toUpperCase())])
  expect(answers.map(({ reused }) => reused).toSorted()).toEqual([false, true])
  expect(await sentTo(email)).toHaveLength(1)
  const code = await codeFor(email)
  expect(await verify(code, 'editor')).toEqual({ refused: 403 })
  expect(await verify(otherThan(code))).toEqual({ refused: 400 })
  expect(await isConfirmed(email)).toBe(false)
  expect(await verify(code)).toEqual({ success: true, email })
  expect(await Promise.all([email, ` ${email.toUpperCase()}`, newAddress()].map(isConfirmed))).toEqual([
    true,
    true,
    false,
  ])
  expect(await send(email)).toEqual({ alreadyVerified: true })
  // That of an administrator was confirmed when they signed up.
  expect(await send(ownerEmail)).toEqual({ alreadyVerified: true })
  expect(await isConfirmed(ownerEmail)).toBe(true)
})

it('takes neither the sixth try, nor a code that is old or went to a former address', async () => {
  const { workspaceId, send, verify, codeFor } = await newWorkspace()
  const [first, second] = [newAddress(), newAddress()]
  await send(first)
  const code = await codeFor(first)
  const tries = Array.from({ length: 5 }, () => verify(otherThan(code)))
  await Promise.all(tries)
  expect(await verify(code)).toEqual({ refused: 400 })

  await send(second)
  expect(await verify(code)).toEqual({ refused: 400 })
  const past = { expires_at: new Date(Date.now() - 1000).toISOString() }
  await backendItself().from('workspace_emails').update(past).eq('workspace_id', workspaceId).throwOnError()
  expect(await verify(await codeFor(second))).toEqual({ refused: 400 })
})
