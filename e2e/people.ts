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

type Person = Awaited<ReturnType<typeof newPerson>>

/** Gives somebody a mailbox of their own in a workspace. */
async function withMailbox(person: Person, workspaceId: string, local: string, displayName: string) {
  const ask = async (action: string, data?: object) =>
    (await person.client.functions.invoke('mail-admin', { body: { action, workspaceId, data } })).data
  const [domain] = (await ask('list_mailbox_domains')).mailbox_domains
  const emailAddress = `${local}@${domain}`
  const made = await ask('create_mailbox', { mailbox: { emailAddress, displayName, mailboxType: 'personal' } })
  return { ...person, mailbox: { id: made.mailbox.id as string, emailAddress } }
}

/** A red square. */
const logo =
  'iVBORw0KGgoAAAANSUhEUgAAAEAAAABACAIAAAAlC+aJAAAAT0lEQVR42u3PQQkAAAgEsEtkDQsb0Ai+hcEKLNP1WgQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQELgvPjJEP7rcXoAAAAABJRU5ErkJggg=='

/** A new person with a company of their own: as people say it, it is somewhere, has a logo, and they read mail there. */
export async function newOwner(request: APIRequestContext, workspaceName: string, { hasLogo = true } = {}) {
  const person = await newPerson(request)
  const { storage, functions } = person.client
  const path = `${(await person.client.auth.getUser()).data.user?.id}/logo.png`
  if (hasLogo) await storage.from('logos').upload(path, Buffer.from(logo, 'base64'), { contentType: 'image/png' })
  const logo_url = hasLogo ? storage.from('logos').getPublicUrl(path).data.publicUrl : undefined
  const body = { name: workspaceName, country: 'US', logo_url }
  const workspace_id: string = (await functions.invoke('provision-workspace', { body })).data.workspace_id
  return { ...(await withMailbox(person, workspace_id, 'ase', 'Åse Lund')), workspace_id }
}

/** A company of their own for one road, with its owner and a member. */
export async function newTeam(request: APIRequestContext, name: string, about?: { hasLogo: boolean }) {
  const [owner, person] = await Promise.all([newOwner(request, name, about), newPerson(request, 'Bo Vik')])
  const { workspace_id } = owner
  const links = owner.client.from('workspace_invite_links').insert({ workspace_id })
  const { data: link } = await links.select('code').single().throwOnError()
  await person.client.functions.invoke('join-workspace', { body: { code: link.code } })
  return { owner, member: await withMailbox(person, workspace_id, 'bo', 'Bo Vik'), workspace_id }
}
