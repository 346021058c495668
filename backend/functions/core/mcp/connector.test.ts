import { createHash, randomBytes } from 'node:crypto'
import { beforeAll, expect, it } from 'vitest'
import { codeNow } from '~/backend/server/auth/oneTimeCodes'
import { findRule } from '~/backend/server/hosting/rules'
import { hostRules } from '~/tools/hosting/redirects'
import { backendItself, newMachine, newPerson, newTeam, newVisitor, runJobs } from '~/tools/testPeople'

type Person = Pick<Awaited<ReturnType<typeof newPerson>>, 'client' | 'userId'>
const functions = `${process.env.TEST_BACKEND}/functions/v1`
const version = '2026-07-28'
const backPath = 'https://assistant.example/back?from=zorvex'

/** Says something to the connector in the present form of the protocol; headers may say something else. */
async function say(
  token: string | undefined,
  method: string,
  params: object = {},
  headers: Record<string, string> = {},
) {
  const meta = { 'io.modelcontextprotocol/protocolVersion': version, 'io.modelcontextprotocol/clientCapabilities': {} }
  const { name } = params as { name?: string }
  const answer = await fetch(`${functions}/mcp`, {
    method: 'POST',
    headers: {
      'content-type': 'application/json',
      'mcp-protocol-version': version,
      'mcp-method': method,
      ...(name && { 'mcp-name': name }),
      ...(token && { authorization: `Bearer ${token}` }),
      ...headers,
    },
    body: JSON.stringify({ jsonrpc: '2.0', id: 1, method, params: { ...params, _meta: meta } }),
  })
  return { status: answer.status, asks: answer.headers.get('www-authenticate'), ...(await answer.json()) }
}

/** What a tool answers, or the words with which it refuses. */
async function use(token: string, name: string, given: object = {}) {
  const { result, error } = await say(token, 'tools/call', { name, arguments: given })
  if (!result) return error.message
  return result.isError ? result.content[0].text : JSON.parse(result.content[0].text)
}

const namesOf = ({ records }: { records: { name: string }[] }) => records.map(({ name }) => name).toSorted()

async function register(redirect_uris = [backPath]) {
  const headers = { 'content-type': 'application/json', 'x-forwarded-for': newMachine() }
  const body = JSON.stringify({ client_name: 'Claude', redirect_uris })
  return (await fetch(`${functions}/mcp-register`, { method: 'POST', headers, body })).json()
}

const exchange = async (form: Record<string, string>) =>
  (await fetch(`${functions}/mcp-token`, { method: 'POST', body: new URLSearchParams(form) })).json()

/** The way of an application from its name to its code, for which a person agrees. */
async function askPerson({ client }: Pick<Person, 'client'>, workspace_id: string, access: string[]) {
  const code_verifier = randomBytes(32).toString('base64url')
  const { client_id } = await register()
  const request = {
    response_type: 'code',
    client_id,
    redirect_uri: backPath,
    code_challenge: createHash('sha256').update(code_verifier).digest('base64url'),
    code_challenge_method: 'S256',
    state: 'a b',
    resource: `${functions}/mcp`,
  }
  const { data, error } = await client.functions.invoke('mcp-agreement', {
    body: { request, agreed: { workspace_id, access } },
  })
  if (error) return { refused: error.context?.status }
  const back = new URL(data.address)
  const form = { grant_type: 'authorization_code', client_id, redirect_uri: backPath, code_verifier }
  return { request, back, form: { ...form, code: back.searchParams.get('code') ?? '' } }
}

async function connect(person: Pick<Person, 'client'>, workspaceId: string, access: string[]) {
  const { form } = await askPerson(person, workspaceId, access)
  return exchange(form!)
}

const ask = async (
  { client }: Person,
  workspaceId: string,
  method: 'GET' | 'POST' | 'DELETE',
  query = '',
  body?: object,
) => {
  const headers = { 'x-omnar-tenant-id': workspaceId }
  const { data, error } = await client.functions.invoke(`mcp-service-tokens${query}`, { method, headers, body })
  return error ? { refused: error.context?.status } : data
}

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'admin' | 'editor' | 'viewer'>>>
const ids = Object.fromEntries(
  ['company', 'contact', 'deal', 'project', 'task', 'file'].map((kind) => [kind, crypto.randomUUID()]),
)
const everything = ['customers', 'work', 'projects', 'files']

beforeAll(async () => {
  team = await newTeam('owner', 'admin', 'editor', 'viewer')
  const { workspaceId: workspace_id, people } = team
  const { client, userId } = people.owner
  const add = (table: 'hub_companies', row: object) =>
    client
      .from(table)
      .insert({ workspace_id, ...row } as never)
      .throwOnError()
  await add('hub_companies', { id: ids.company, name: 'Havn Hotel' })
  await add('hub_contacts' as never, {
    id: ids.contact,
    first_name: 'Kari',
    last_name: 'Havn',
    company_id: ids.company,
  })
  const deal = { company_id: ids.company, contact_id: ids.contact, value: 4200, currency: 'NOK' }
  await add('hub_deals' as never, {
    ...deal,
    id: ids.deal,
    name: 'Havn plates',
    expected_close_date: '2026-05-20',
    owner_id: userId,
  })
  await add('hub_deals' as never, { name: 'Havn cups', expected_close_date: '2026-06-02' })
  await add('projects' as never, { id: ids.project, name: 'Havn opening' })
  await add('hub_tasks' as never, {
    id: ids.task,
    title: 'Glaze for Havn',
    project_id: ids.project,
    due_date: '2026-05-04',
    assigned_to: userId,
  })
  await add('hub_tasks' as never, { title: 'Salary of Havn', is_private: true })
  await add('assets' as never, { id: ids.file, name: 'Havn.pdf', type: 'document' })
})

it('leads an application from its first refusal to answers, renews its tokens, and ends with the person’s no', async () => {
  const { workspaceId, people } = team
  const refused = await say(undefined, 'tools/list')
  const [, described = ''] = /resource_metadata="(.+?)"/.exec(refused.asks ?? '') ?? []
  expect([refused.status, new URL(described).pathname]).toEqual([
    401,
    '/.well-known/oauth-protected-resource/functions/v1/mcp',
  ])
  const at = (address: string) =>
    fetch(process.env.TEST_BACKEND + new URL(address).pathname).then((answer) => answer.json())
  const door = await at(described)
  const signIn = await at(`${door.authorization_servers[0]}/.well-known/oauth-authorization-server`)
  expect(signIn).toMatchObject({ issuer: door.authorization_servers[0], code_challenge_methods_supported: ['S256'] })

  const { back, form } = await askPerson(people.owner, workspaceId, everything)
  expect([back?.searchParams.get('state'), back?.searchParams.get('from'), back?.searchParams.get('iss')]).toEqual([
    'a b',
    'zorvex',
    signIn.issuer,
  ])
  expect(await exchange({ ...form!, code_verifier: 'another' })).toMatchObject({ error: 'invalid_grant' })
  expect(await exchange({ ...form!, redirect_uri: 'https://assistant.example/back' })).toMatchObject({
    error: 'invalid_grant',
  })
  const tokens = await exchange(form!)
  expect(tokens).toMatchObject({ token_type: 'Bearer', scope: everything.join(' ') })
  expect(await exchange(form!)).toMatchObject({ error: 'invalid_grant' })

  const closing = { closes_from: '2026-05-01', closes_to: '2026-05-31', state: 'open' }
  const { records } = await use(tokens.access_token, 'list-deals', closing)
  expect(records).toMatchObject([
    {
      name: 'Havn plates',
      value: 4200,
      company: 'Havn Hotel',
      link: expect.stringContaining(`/record/deal/${ids.deal}`),
    },
  ])

  const renewal = { grant_type: 'refresh_token', refresh_token: tokens.refresh_token }
  const renewed = await exchange(renewal)
  expect((await say(renewed.access_token, 'tools/list')).status).toBe(200)
  // The token for one is none for the other, nor for the rest of the backend.
  expect((await say(renewed.refresh_token, 'tools/list')).status).toBe(401)
  const session = await newVisitor().auth.refreshSession({ refresh_token: renewed.refresh_token })
  expect(session.error).not.toBeNull()

  const status = await ask(people.admin, workspaceId, 'GET', '?action=oauth_status')
  expect(status).toMatchObject({
    revoked: null,
    connections: [{ user_id: people.owner.userId, application: 'Claude' }],
  })
  const ended = { workspace_id: workspaceId, user_id: people.owner.userId }
  expect(await ask(people.editor, workspaceId, 'POST', '?action=revoke_oauth', ended)).toEqual({ refused: 403 })
  await ask(people.admin, workspaceId, 'POST', '?action=revoke_oauth', ended)
  expect((await say(renewed.access_token, 'tools/list')).status).toBe(401)
  expect(await exchange({ ...renewal, refresh_token: renewed.refresh_token })).toMatchObject({ error: 'invalid_grant' })
})

it('answers with each tool what the person may see, and never more', async () => {
  const { workspaceId, people } = team
  const { access_token: owner } = await connect(people.owner, workspaceId, everything)
  const { tools } = (await say(owner, 'tools/list')).result
  const listed = tools.map(({ name }: { name: string }) => name)
  const { inputSchema } = tools.find(({ name }: { name: string }) => name === 'list-deals')
  const { state, closes_from, page } = inputSchema.properties
  expect([state.enum, closes_from.format, page.type]).toEqual([['open', 'won', 'lost'], 'date', 'integer'])
  const kinds = ['contact', 'company', 'deal', 'task', 'project', 'file']
  expect(listed).toEqual(expect.arrayContaining([...kinds.map((kind) => `read-${kind}`), 'read-history', 'search']))
  for (const name of listed.filter((tool: string) => tool.startsWith('list-'))) {
    expect([name, namesOf(await use(owner, name)).some((one) => one.includes('Havn'))]).toEqual([name, true])
  }
  for (const kind of kinds) {
    expect(await use(owner, `read-${kind}`, { id: ids[kind] })).toMatchObject({ id: ids[kind] })
    expect(await use(owner, 'read-history', { kind, id: ids[kind] })).toMatchObject({ history: expect.any(Array) })
  }
  expect(namesOf(await use(owner, 'search', { query: 'havn' }))).toContain('Salary of Havn')

  const noCustomers = { module_permissions: { crm: 'none' } }
  await backendItself().from('memberships').update(noCustomers).eq('user_id', people.editor.userId).throwOnError()
  const { access_token: editor } = await connect(people.editor, workspaceId, everything)
  expect(await use(editor, 'list-deals')).toEqual({ records: [] })
  expect(await use(editor, 'read-deal', { id: ids.deal })).toContain('may not see it')
  expect(namesOf(await use(editor, 'search', { query: 'havn' }))).toEqual([
    'Glaze for Havn',
    'Havn opening',
    'Havn.pdf',
  ])

  // What the person chose not to show stays closed also where they see it.
  const { access_token: tasksOnly } = await connect(people.owner, workspaceId, ['work'])
  expect(namesOf(await use(tasksOnly, 'search', { query: 'havn' }))).toEqual(['Glaze for Havn', 'Salary of Havn'])
  expect(await use(tasksOnly, 'read-history', { kind: 'deal', id: ids.deal })).toContain('Only these kinds')
  const call = await say(tasksOnly, 'tools/call', { name: 'list-deals' })
  expect([call.status, call.asks]).toEqual([403, expect.stringContaining('scope="customers"')])
})

it('stays in the workspace for which it was let in, and ends when the person leaves', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { editor, owner } = people
  const elsewhere = { workspace_id: team.workspaceId, user_id: editor.userId, role: 'admin' }
  await backendItself().from('memberships').insert(elsewhere).throwOnError()
  const { access_token } = await connect(editor, workspaceId, everything)
  expect(await use(access_token, 'search', { query: 'havn' })).toEqual({ records: [] })
  expect(await use(access_token, 'read-company', { id: ids.company })).toContain('There is no such company')
  expect(await use(access_token, 'read-history', { kind: 'company', id: ids.company })).toMatchObject({ history: [] })

  const member = () => backendItself().from('memberships').update({ left_at: new Date().toISOString() })
  await member().eq('user_id', editor.userId).eq('workspace_id', workspaceId).throwOnError()
  expect((await say(access_token, 'tools/list')).status).toBe(401)
  expect(await askPerson(editor, workspaceId, everything)).toEqual({ refused: 403 })
  const flag = { p_key: 'ai.claude_connector', p_workspace_id: workspaceId, p_enabled: false }
  const { access_token: other } = await connect(owner, workspaceId, everything)
  await backendItself().rpc('set_flag_override', flag).throwOnError()
  expect((await say(other, 'tools/list')).status).toBe(403)
  expect(await askPerson(owner, workspaceId, everything)).toEqual({ refused: 403 })
})

it('makes tokens for administrators alone, tells them once, and writes down what they did', async () => {
  const { workspaceId, people } = await newTeam('admin', 'editor')
  const { admin, editor } = people
  const wish = { workspace_id: workspaceId, name: 'Report', permissions: { mcp: ['work'] }, expires_in_days: 30 }
  expect(await ask(editor, workspaceId, 'POST', '', wish)).toEqual({ refused: 403 })
  expect(await ask(editor, workspaceId, 'GET')).toEqual({ refused: 403 })
  expect(await ask(admin, workspaceId, 'POST', '', { ...wish, expires_in_days: 4000 })).toEqual({ refused: 400 })
  const { token } = await ask(admin, workspaceId, 'POST', '', wish)
  await use(token, 'list-tasks', { due_from: 'soon' })
  await use(token, 'list-tasks')
  const log = async ({ client }: Person) => {
    const calls = client.from('mcp_tool_usage').select('tool, ok, credential, error').order('created_at')
    return (await calls.eq('workspace_id', workspaceId).throwOnError()).data
  }
  const called = { tool: 'list-tasks', credential: 'Report' }
  const wrong = { ok: false, error: 'Wrong or missing fields' }
  const calls = [
    { ...called, ...wrong },
    { ...called, ok: true, error: null },
  ]
  await expect.poll(() => log(admin)).toEqual(calls)
  expect(await log(editor)).toEqual([])
  const { tokens } = await ask(admin, workspaceId, 'GET')
  expect(tokens).toMatchObject([{ name: 'Report', permissions: { mcp: ['work'] }, last_used_at: expect.any(String) }])
  expect(JSON.stringify(tokens)).not.toContain('hash')

  const many = await Promise.all(Array.from({ length: 60 }, () => use(token, 'list-tasks')))
  expect(many.filter((answer) => typeof answer === 'string')).toHaveLength(2)
  await ask(admin, workspaceId, 'DELETE', `?id=${tokens[0].id}`)
  expect((await say(token, 'tools/list')).status).toBe(401)
  await runJobs('tidy-assistants', new Date(Date.now() + 86_400_000))
})

it('asks for the code of an authenticator before anybody agrees', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client, email, password } = people.owner
  const { data: factor } = await client.auth.mfa.enroll({ factorType: 'totp', friendlyName: 'Phone' })
  if (factor?.type !== 'totp') throw new Error('No authenticator')
  await client.auth.mfa.challengeAndVerify({ factorId: factor.id, code: codeNow(factor.totp.secret, new Date()) })
  const elsewhere = newVisitor()
  await elsewhere.auth.signInWithPassword({ email, password })
  expect(await askPerson({ client: elsewhere }, workspaceId, everything)).toEqual({ refused: 401 })
})

it.each([
  ['http://assistant.example/back', 'invalid_redirect_uri'],
  ['javascript:alert(1)', 'invalid_redirect_uri'],
  ['https://assistant.example/back#here', 'invalid_redirect_uri'],
  ['http://localhost:4000/back', undefined],
])('lets applications lead people back only where codes are safe: %s', async (address, error) => {
  expect((await register([address])).error).toBe(error)
})

it('speaks with older assistants, and refuses what contradicts itself in the words of the protocol', async () => {
  const { workspaceId, people } = team
  const { access_token } = await connect(people.owner, workspaceId, ['work'])
  const old = async (message: object, headers: Record<string, string> = {}) => {
    const answer = await fetch(`${functions}/mcp`, {
      method: 'POST',
      headers: { authorization: `Bearer ${access_token}`, ...headers },
      body: JSON.stringify({ jsonrpc: '2.0', ...message }),
    })
    return answer.status === 202 ? 202 : answer.json()
  }
  const begin = (protocolVersion: string) => old({ id: 1, method: 'initialize', params: { protocolVersion } })
  const agreed = await Promise.all(['2025-06-18', '2025-09-01', '2031-01-01'].map(begin))
  expect(agreed.map(({ result }) => result.protocolVersion)).toEqual(['2025-06-18', '2025-06-18', '2025-11-25'])
  expect(await old({ method: 'notifications/initialized' })).toBe(202)
  expect((await old({ id: 2, method: 'tools/list' })).result.tools).toContainEqual(
    expect.objectContaining({ name: 'list-tasks' }),
  )

  const codeOf = ({ status, error }: { status?: number; error?: { code: number } }) => [status, error?.code]
  const wrongs = await Promise.all([
    say(access_token, 'tools/list', {}, { 'mcp-protocol-version': '2025-11-25' }),
    say(access_token, 'tools/list', {}, { 'mcp-method': 'tools/call' }),
    say(access_token, 'tools/delete'),
    say(access_token, 'tools/call', { name: 'drop-tables' }),
  ])
  expect(wrongs.map(codeOf)).toEqual([
    [400, -32020],
    [400, -32020],
    [404, -32601],
    [200, -32602],
  ])
  expect(codeOf(await old({ id: 3, method: 'tools/list' }, { 'mcp-protocol-version': '2031-01-01' }))).toEqual([
    undefined,
    -32022,
  ])
  const foreign = await fetch(`${functions}/mcp`, {
    method: 'POST',
    headers: { origin: 'https://elsewhere.example' },
    body: '{}',
  })
  expect([foreign.status, (await fetch(`${functions}/mcp`)).status]).toEqual([403, 405])
})

it('is described by the backend also where pages have a host of their own', () => {
  const rules = hostRules([], { backendAddress: 'https://backend.example' })
  const path = '/.well-known/oauth-protected-resource/functions/v1/mcp'
  expect(findRule(rules, path)).toEqual({ to: `https://backend.example${path}`, status: 301 })
})

it('reads on after somebody signs out of one browser, and no longer after a new password or signing out everywhere', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const begin = async ({ email, password, ...person }: Awaited<ReturnType<typeof newPerson>>) => {
    const { access_token } = await connect(person, workspaceId, ['customers'])
    const other = newVisitor()
    await other.auth.signInWithPassword({ email, password })
    return { other, status: async () => (await say(access_token, 'tools/list')).status }
  }
  const [owner, editor] = [await begin(people.owner), await begin(people.editor)]
  await owner.other.auth.signOut({ scope: 'local' })
  expect(await owner.status()).toBe(200)
  await people.owner.client.auth.signOut({ scope: 'global' })
  expect([await owner.status(), await editor.status()]).toEqual([401, 200])
  await editor.other.auth.updateUser({ password: 'another glaze and fire' })
  expect(await editor.status()).toBe(401)
})
