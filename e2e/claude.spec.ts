import { createHash, randomBytes } from 'node:crypto'
import { expect, test, type Page } from '@playwright/test'
import { newTeam, password } from './people'
import { signIn } from './signIn'

/** Asks a tool as Claude does, and answers with its status and records. */
async function use(page: Page, token: string, name: string) {
  const data = { jsonrpc: '2.0', id: 1, method: 'tools/call', params: { name, arguments: {} } }
  const headers = { authorization: `Bearer ${token}` }
  const answer = await page.request.post('/functions/v1/mcp', { headers, data })
  const text = answer.ok() ? (await answer.json()).result.content[0].text : '{}'
  return { status: answer.status(), names: JSON.parse(text).records?.map((record: { name: string }) => record.name) }
}

test('an administrator makes a token for Claude, sees what it looked up, and revokes it', async ({ page, request }) => {
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/settings/developer')
  await expect(page.getByLabel('Address of the connector')).toHaveValue(/\/functions\/v1\/mcp$/)
  await page.getByRole('button', { name: 'New token' }).click()
  await page.getByRole('button', { name: 'Create token' }).click()
  await expect(page.getByText('Give the token a name')).toBeVisible()
  await page.getByRole('textbox', { name: 'Name' }).fill('Weekly report')
  await page.getByRole('checkbox', { name: 'Files' }).uncheck()
  await page.getByRole('radio', { name: '30 days' }).click()
  await page.getByRole('button', { name: 'Create token' }).click()
  const token = await page.getByLabel('Token', { exact: true }).inputValue()
  await page.getByRole('button', { name: 'Close' }).click()

  expect((await use(page, token, 'list-projects')).status).toBe(200)
  await expect(page.getByRole('table', { name: 'Latest calls' }).getByText('list-projects')).toBeVisible()
  await page.getByRole('button', { name: 'Revoke Weekly report' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Revoke' }).click()
  await expect(page.getByText('Weekly report', { exact: true })).toHaveCount(1)
  expect((await use(page, token, 'list-projects')).status).toBe(401)
})

test('a person signs in, lets Claude read less than it asks for, and ends the connection', async ({
  page,
  request,
}) => {
  const name = `Kiln ${crypto.randomUUID().slice(0, 8)}`
  const { owner } = await newTeam(request, name)
  const back = 'https://claude.example/back'
  await page.route(`${back}*`, (route) => route.fulfill({ contentType: 'text/html', body: 'Connected' }))
  const data = { client_name: 'Claude', redirect_uris: [back] }
  const { client_id } = await (await request.post('/functions/v1/mcp-register', { data })).json()
  const code_verifier = randomBytes(32).toString('base64url')
  const code_challenge = createHash('sha256').update(code_verifier).digest('base64url')
  const asked = {
    response_type: 'code',
    client_id,
    redirect_uri: back,
    code_challenge,
    code_challenge_method: 'S256',
    state: 'x',
  }
  await page.goto(`/auth/connect?${new URLSearchParams(asked)}`)
  await page.getByLabel('Email address').fill(owner.email)
  await page.getByLabel('Password', { exact: true }).fill(password)
  await page.getByRole('button', { name: 'Sign in', exact: true }).click()

  await expect(page.getByRole('heading', { name: 'Connect Claude' })).toBeVisible()
  await expect(page.getByRole('combobox', { name: 'Workspace' })).toHaveText(name)
  await expect(page.getByText('You then go back to claude.example.')).toBeVisible()
  await page.getByRole('checkbox', { name: 'Customers' }).uncheck()
  await page.getByRole('button', { name: 'Agree and connect' }).click()
  await page.waitForURL(`${back}?*`)
  const code = new URL(page.url()).searchParams.get('code') ?? ''
  const form = { grant_type: 'authorization_code', code, code_verifier, client_id }
  const { access_token } = await (await request.post('/functions/v1/mcp-token', { form })).json()
  expect((await use(page, access_token, 'list-projects')).status).toBe(200)
  expect((await use(page, access_token, 'list-deals')).status).toBe(403)

  await page.goto('/settings/my-connections')
  await page.getByRole('button', { name: 'Disconnect Claude' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Disconnect' }).click()
  await expect(page.getByText('Claude is no longer connected')).toBeVisible()
  expect((await use(page, access_token, 'list-projects')).status).toBe(401)
})
