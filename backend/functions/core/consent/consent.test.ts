import { beforeAll, expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

const home = process.env.TEST_BACKEND!
const outside = process.env.OUTSIDE_ADDRESS!
const team = () => newTeam('owner', 'editor')
type Team = Awaited<ReturnType<typeof team>>
let halden: Team
beforeAll(async () => {
  halden = await team()
})

const browser = 'a secret of this browser'
const begin = ({ workspaceId, people }: Team, service: string, who: 'owner' | 'editor' = 'owner', more = {}) =>
  callFunction(people[who].client, `${service}-oauth`, { action: 'get-auth-url', workspaceId, browser, ...more })

/** Agrees at the service, and gives back what it sends along. */
async function agree(authUrl: string, account: string) {
  const answer = await fetch(`${authUrl}&account=${account}&answer=yes`, { redirect: 'manual' })
  const back = new URL(answer.headers.get('location')!)
  return { back, code: back.searchParams.get('code'), state: back.searchParams.get('state') }
}

async function connect(place: Team, service: string, account: string, who: 'owner' | 'editor' = 'owner') {
  const { authUrl } = await begin(place, service, who)
  const { code, state } = await agree(authUrl, account)
  return callFunction(place.people[who].client, `${service}-oauth`, { action: 'exchange-code', code, state, browser })
}

async function connectionsOf({ workspaceId, people }: Team, who: 'owner' | 'editor') {
  const headers = { authorization: `Bearer ${people[who].session.access_token}` }
  const answer = await fetch(`${home}/functions/v1/omnar-sdk-connections?tenant_id=${workspaceId}`, { headers })
  return answer.json()
}
const behaviour = async (account: string) => (await fetch(`${outside}/behaviour?account=${account}`)).json()

it('connects an account for the person who agreed, and for nobody else', async () => {
  const account = `${crypto.randomUUID()}@outside.example`
  const { authUrl } = await begin(halden, 'google', 'owner', {
    returnUrl: 'https://evil.example/',
    redirectUri: 'https://evil.example/',
  })
  const { back, code, state } = await agree(authUrl, account)
  expect(back.href).toContain(`${home}/integrations/callback/google?`)
  const finish = (who: 'owner' | 'editor', secret: string) =>
    callFunction(halden.people[who].client, 'google-oauth', { action: 'exchange-code', code, state, browser: secret })
  expect(await finish('editor', browser)).toEqual({ refused: 400 })
  expect(await finish('owner', 'another browser')).toEqual({ refused: 400 })
  expect(await finish('owner', browser)).toMatchObject({ connection: { accountEmail: account }, returnUrl: `${home}/` })
  expect(await finish('owner', browser)).toEqual({ refused: 400 })

  expect(await connectionsOf(halden, 'owner')).toMatchObject({
    oauth: [{ provider: 'google', account_email: account, status: 'connected' }],
    available: { google: true, microsoft: false },
  })
  expect(await connectionsOf(halden, 'editor')).toMatchObject({ oauth: [], available: { google: false } })
})

it('keeps the id of a connection that is made again, so that what uses it goes on', async () => {
  const account = `${crypto.randomUUID()}@outside.example`
  const first = await connect(halden, 'google', account, 'editor')
  const second = await connect(halden, 'google', account, 'editor')
  expect(second.connection.id).toBe(first.connection.id)
})

it('withdraws access at the service with the last connection of an account', async () => {
  const account = `${crypto.randomUUID()}@outside.example`
  const shop = await team()
  await connect(halden, 'google', account)
  await connect(shop, 'google', account)
  const leave = ({ workspaceId, people }: Team) =>
    callFunction(people.owner.client, 'google-oauth', { action: 'disconnect', workspaceId })
  expect(await leave(shop)).toMatchObject({ isWithdrawn: true })
  expect(await behaviour(account)).toMatchObject({ withdrawn: 0 })
  expect(await leave(halden)).toMatchObject({ isWithdrawn: true })
  expect(await behaviour(account)).toMatchObject({ withdrawn: 1 })
})

it('renews what has been unused for long, before the service ends it', async () => {
  const account = `${crypto.randomUUID()}@outside.example`
  const { connection } = await connect(halden, 'google', account)
  const tokens = backendItself().from('oauth_tokens')
  const renewed_at = new Date(Date.now() - 100 * 86_400_000).toISOString()
  await tokens.update({ renewed_at }).eq('connection_id', connection.id).throwOnError()
  await runJobs('renew-connections')
  await runJobs('renew-connections')
  expect(await behaviour(account)).toMatchObject({ renewed: 1 })
})

it('lets administrators alone connect the workspace, and tells operators alone what this copy lacks', async () => {
  expect(await begin(halden, 'slack', 'editor')).toEqual({ refused: 403 })
  expect(await begin(halden, 'microsoft')).toEqual({ needsSetup: true })
  const own = await connectionsOf(halden, 'owner')
  const operators = backendItself().from('platform_users')
  const user_id = halden.people.editor.userId
  await operators.insert({ user_id, role: 'super_admin' }).throwOnError()
  const operator = await connectionsOf(halden, 'editor')
  await operators.delete().eq('user_id', user_id).throwOnError()
  const microsoft = (answer: { services: { id: string }[] }) => answer.services.find(({ id }) => id === 'microsoft')
  expect(microsoft(operator)).toMatchObject({
    missing_settings: ['MICROSOFT_CLIENT_ID', 'MICROSOFT_CLIENT_SECRET'],
    return_address: `${home}/integrations/microsoft/callback`,
  })
  expect(microsoft(own)).toMatchObject({ is_set_up: false, missing_settings: [] })
  expect(microsoft(own)).not.toHaveProperty('return_address')
})

it('tries a key before it keeps it, and never shows it again', async () => {
  const order = (who: 'owner' | 'editor', action: string, token?: string) =>
    callFunction(halden.people[who].client, 'omnar-sdk-connections', {
      scope: 'secrets',
      action,
      tenant_id: halden.workspaceId,
      integration_type: 'slack',
      credentials: token && { token },
    })
  expect(await order('editor', 'save', 'xoxb-good-kiln-4f2a')).toEqual({ refused: 403 })
  expect(await order('owner', 'save', 'xoxb-wrong')).toEqual({ refused: 422 })
  expect(await order('owner', 'save', 'xoxb-good-kiln-4f2a')).toMatchObject({ success: true })
  const answer = await order('owner', 'list')
  expect(answer).toMatchObject({ integrations: [{ integration_type: 'slack', last_four: '4f2a', is_active: true }] })
  expect(JSON.stringify(answer)).not.toContain('xoxb')
  await order('owner', 'remove')
  expect(await order('owner', 'list')).toEqual({ integrations: [] })
})

it('takes a call of a service once, and only with its signature', async () => {
  const account = `${crypto.randomUUID()}@outside.example`
  const { connection } = await connect(halden, 'slack', account)
  const body = JSON.stringify({
    type: 'event_callback',
    event_id: crypto.randomUUID(),
    team_id: `slack ${account}`,
    event: { type: 'app_uninstalled' },
  })
  const time = String(Math.floor(Date.now() / 1000))
  const key = await crypto.subtle.importKey(
    'raw',
    new TextEncoder().encode(process.env.SLACK_SIGNING_SECRET),
    { name: 'HMAC', hash: 'SHA-256' },
    false,
    ['sign'],
  )
  const signature = Buffer.from(await crypto.subtle.sign('HMAC', key, new TextEncoder().encode(`v0:${time}:${body}`)))
  const call = async (signed: string) => {
    const headers = {
      'content-type': 'application/json',
      'x-slack-request-timestamp': time,
      'x-slack-signature': signed,
    }
    return (await fetch(`${home}/functions/v1/service-call/slack`, { method: 'POST', headers, body })).status
  }
  expect(await call('v0=00')).toBe(401)
  expect(await call(`v0=${signature.toString('hex')}`)).toBe(200)
  await runJobs('end-slack-access')
  const [row] = (await backendItself().from('oauth_connections').select().eq('id', connection.id)).data ?? []
  expect(row?.token_expires_at).not.toBeNull()
  await connect(halden, 'slack', account)
  expect(await call(`v0=${signature.toString('hex')}`)).toBe(200)
  await runJobs('end-slack-access')
  const [again] = (await backendItself().from('oauth_connections').select().eq('id', connection.id)).data ?? []
  expect(again?.token_expires_at).toBeNull()
})
