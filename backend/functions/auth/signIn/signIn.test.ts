import { expect, it } from 'vitest'
import { callFunction, newPerson, newTeam, newVisitor, sentTo } from '~/tools/testPeople'

async function mailedWords(email: string) {
  const [mail] = await sentTo(email)
  const url = new URL(mail?.link.href ?? '')
  return { url, words: Object.fromEntries(url.searchParams) }
}

it('mails a link to the confirm page, which opens an account and can be sent again', async () => {
  const email = `${crypto.randomUUID()}@people.example`
  const home = process.env.TEST_BACKEND ?? ''
  const wish = { email, redirectTo: `${home}/auth/onboarding?brand=glimmora`, intent: 'signup', brand: 'glimmora' }
  const userMetadata = { full_name: 'Ingrid Solberg' }
  expect(await callFunction(newVisitor(), 'signup-magic-link', { ...wish, userMetadata })).toEqual({ sent: true })
  const { url, words } = await mailedWords(email)
  expect(url.origin + url.pathname).toBe(`${home}/auth/confirm`)
  expect(words).toMatchObject({ email, type: 'magiclink', brand: 'glimmora', redirect_to: wish.redirectTo })
  expect((await sentTo(email))[0]?.text).toContain('Glimmora')

  await callFunction(newVisitor(), 'signup-magic-link', { email, redirectTo: wish.redirectTo, token: words.token_hash })
  const again = (await mailedWords(email)).words
  const { data } = await newVisitor().auth.verifyOtp({ token_hash: again.token_hash ?? '', type: 'magiclink' })
  expect(data.user?.user_metadata).toMatchObject(userMetadata)
})

it('says whether a reset link is good until a password is set with it', async () => {
  const { email } = await newPerson()
  expect(await callFunction(newVisitor(), 'request-password-reset', { email })).toEqual({ sent: true })
  const { token = '' } = (await mailedWords(email)).words
  const check = () => callFunction(newVisitor(), 'verify-reset-token', { token })
  expect([await check(), await check()]).toEqual([
    { valid: true, email },
    { valid: true, email },
  ])
  const page = newVisitor()
  await page.auth.verifyOtp({ token_hash: token, type: 'recovery' })
  await page.auth.updateUser({ password: 'a new one from here' })
  expect(await check()).toEqual({ valid: false, reason: 'used' })
})

it('gives tokens only for workspaces of the caller, and remembers the choice', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { workspaceId: foreign } = await newTeam('owner')
  const { client, email, password, userId } = people.owner
  for (const name of ['omnar-sso-bootstrap', 'session-exchange']) {
    expect(await callFunction(newVisitor(), name, { tenant_id: workspaceId, omnar_user_id: userId })).toEqual({
      refused: 401,
    })
    expect(await callFunction(client, name, { tenant_id: foreign })).toEqual({ refused: 403 })
    const answer = await callFunction(client, name, { tenant_id: workspaceId })
    expect(answer.omnar_role).toBe('owner')
    const { data } = await newVisitor().auth.setSession(answer)
    expect(data.session?.user.app_metadata).toMatchObject({ tenant_id: workspaceId, omnar_role: 'owner' })
  }
  expect(await callFunction(client, 'set-workspace-context', { workspace_id: foreign })).toEqual({ refused: 403 })
  expect(await callFunction(client, 'set-workspace-context', { workspace_id: workspaceId })).toEqual({
    workspace_id: workspaceId,
  })
  const { data: later } = await newVisitor().auth.signInWithPassword({ email, password })
  expect(later.user?.app_metadata.tenant_id).toBe(workspaceId)
})

it('keeps what a page says about its end as a claim', async () => {
  const event = { event_type: 'intentional_logout', reason: 'user_sign_out', user_id: crypto.randomUUID() }
  expect(await callFunction(newVisitor(), 'log-auth-event', event)).toEqual({ ok: true })
  expect(await callFunction(newVisitor(), 'log-auth-event', { event_type: '<script>' })).toEqual({ refused: 400 })
})

it('hands a sign-in over that lives on when the first one renews and ends', async () => {
  const { client } = await newPerson()
  expect(await callFunction(newVisitor(), 'hand-over-session', {})).toEqual({ refused: 401 })
  const tokens = await callFunction(client, 'hand-over-session', {})
  await client.auth.refreshSession()
  const elsewhere = newVisitor()
  expect((await elsewhere.auth.setSession(tokens)).error).toBeNull()
  await client.auth.signOut({ scope: 'local' })
  expect((await elsewhere.auth.refreshSession()).data.session).not.toBeNull()
})
