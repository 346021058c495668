import { expect, test, type APIRequestContext } from '@playwright/test'
import { signIn } from './signIn'

/** Lets Oskar mention Maya in Halden Shop, where both belong. */
async function mentionMaya(request: APIRequestContext, title: string) {
  const credentials = { email: 'oskar@halden.example', password: process.env.SAMPLE_PASSWORD }
  const session = await request.post('/auth/v1/token?grant_type=password', { data: credentials })
  const { access_token, user } = await session.json()
  const headers = { authorization: `Bearer ${access_token}` }
  const read = async (path: string) => (await request.get(`/rest/v1/${path}`, { headers })).json()
  const [[maya], [shop]] = await Promise.all([
    read('profiles?select=user_id&email=eq.maya@halden.example'),
    read('workspaces?select=id&slug=eq.halden-shop'),
  ])
  const place = { user_id: maya.user_id, workspace_id: shop.id, source_user_id: user.id }
  const data = { ...place, title, type: 'mention', link: '/essentials/flow/dashboard' }
  expect((await request.post('/rest/v1/notifications', { headers, data })).status()).toBe(201)
}

test('a mention arrives, leads into its workspace and is done; a workspace that refuses changes nothing', async ({
  page,
  request,
}) => {
  const title = `Shop key ${crypto.randomUUID()}`
  const isListening = page
    .waitForEvent('websocket', (socket) => socket.url().includes('/realtime/'))
    .then((socket) =>
      socket.waitForEvent('framereceived', ({ payload }) => /workspace-hub.*"ok"/.test(String(payload))),
    )
  await signIn(page)
  const bell = page.getByRole('button', { name: 'Catch up' })
  const news = page.getByRole('dialog', { name: 'Catch Up' })
  await bell.click()
  await expect(news.getByText('Aiko Maeda mentioned you')).toBeVisible()
  await isListening
  await mentionMaya(request, title)
  await news.getByText(title).click()
  await expect(page).toHaveURL('/essentials/flow/dashboard')
  await expect(page.getByText('Decide on the opening hours')).toBeVisible()

  await page.route('**/functions/v1/omnar-sso-bootstrap', (route) => route.fulfill({ status: 403, json: {} }))
  await page.getByRole('button', { name: 'Workspace Halden Shop' }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Halden Ceramics' }).click()
  await expect(page.getByText('The workspace could not be opened')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Workspace Halden Shop' })).toBeVisible()

  await bell.click()
  await expect(news.getByText('Aiko Maeda mentioned you')).toBeVisible()
  await expect(news.getByText(title)).toBeHidden()
})
