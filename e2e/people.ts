import type { APIRequestContext } from '@playwright/test'
import { Secret, TOTP } from 'otpauth'
import '~/tools/socket.mjs'
import { newMachine, newVisitor } from '~/tools/testPeople'
import { sentTo } from './outbox'

export const password = 'glaze and fire'

/** A person of their own for one road, with a client on which they are signed in. */
export async function newPerson(request: APIRequestContext, name = 'Åse Lund') {
  const email = `${crypto.randomUUID()}@people.example`
  const client = newVisitor(newMachine())
  await client.auth.signInWithOtp({ email, options: { data: { full_name: name } } })
  const [mail] = await sentTo(request, email)
  const { error } = await client.auth.verifyOtp({ email, token: mail?.code ?? '', type: 'email' })
  if (error) throw error
  await client.auth.updateUser({ password })
  return { email, client }
}

/** The same with an authenticator, and the code that it shows next. */
export async function newPersonWithAuthenticator(request: APIRequestContext) {
  const { email, client } = await newPerson(request)
  const { data, error } = await client.auth.mfa.enroll({ factorType: 'totp' })
  if (error) throw error
  const device = new TOTP({ secret: Secret.fromBase32(data.totp.secret) })
  await client.auth.mfa.challengeAndVerify({ factorId: data.id, code: device.generate() })
  return { email, code: device.generate({ timestamp: Date.now() + 30_000 }) }
}

/** A new person with a workspace of their own. */
export async function newOwner(request: APIRequestContext, workspaceName: string) {
  const person = await newPerson(request)
  const { data } = await person.client.functions.invoke('provision-workspace', { body: { name: workspaceName } })
  return { ...person, workspace_id: data.workspace_id as string }
}

/** A workspace of their own for one road, with its owner and a member. */
export async function newTeam(request: APIRequestContext, name: string) {
  const [owner, member] = await Promise.all([newOwner(request, name), newPerson(request, 'Bo Vik')])
  const { workspace_id } = owner
  const links = owner.client.from('workspace_invite_links').insert({ workspace_id })
  const { data: link } = await links.select('code').single().throwOnError()
  await member.client.functions.invoke('join-workspace', { body: { code: link.code } })
  return { owner, member, workspace_id }
}
