/*
 * Follows a mention from a colleague's insert to the owner's open panel over the realtime socket,
 * and from there into the workspace it belongs to. The owner has two workspaces and starts in the
 * other one, so opening the mention has to switch. A switch that the server refuses is then tried,
 * and has to leave the current workspace in place.
 */
import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('a mention arrives, leads into its workspace and is done; a workspace that refuses changes nothing', async ({
  page,
  request,
}) => {
  // Both workspace names carry the key, and so does the address shop-… that the owner signs in to.
  const key = crypto.randomUUID().slice(0, 8)
  const { owner, member, workspace_id } = await newTeam(request, `Kiln ${key}`)
  await owner.client.functions.invoke('provision-workspace', { body: { name: `Shop ${key}` } })
  const { data: me } = await owner.client.auth.getUser()
  const { data: colleague } = await member.client.auth.getUser()
  // That a colleague has joined is news, too.
  await owner.client.from('notifications').update({ is_read: true }).eq('is_read', false).throwOnError()

  // Set up before signIn, because the socket may open while the page loads and waitForEvent does
  // not see what is past. It resolves once a frame about workspace-hub says ok.
  const isListening = page
    .waitForEvent('websocket', (socket) => socket.url().includes('/realtime/'))
    .then((socket) =>
      socket.waitForEvent('framereceived', ({ payload }) => /workspace-hub.*"ok"/.test(String(payload))),
    )
  await signIn(page, owner.email, `/home?workspace=shop-${key}`)
  await expect(page.getByRole('button', { name: `Workspace Shop ${key}` })).toBeVisible()
  const bell = page.getByRole('button', { name: 'Catch Up' })
  const news = page.getByRole('dialog', { name: 'Catch Up' })
  await bell.click()
  await expect(news.getByText('Nothing new')).toBeVisible()
  // Inserting before the subscription stands could lose the mention, as the panel is already open
  // and is not loaded again.
  await isListening
  const mention = { type: 'mention', title: 'Bo Vik mentioned you', link: '/customers/contacts' }
  // The mention belongs to the first workspace, while the page shows the second.
  const place = { workspace_id, user_id: me.user?.id, source_user_id: colleague.user?.id }
  await member.client
    .from('notifications')
    .insert({ ...mention, ...place })
    .throwOnError()
  await news.getByText('Bo Vik mentioned you').click()
  await expect(page).toHaveURL('/customers/contacts')
  await expect(page.getByRole('button', { name: `Workspace Kiln ${key}` })).toBeVisible()

  // From here on the switch is answered with 403, so the page must keep the workspace it had.
  await page.route('**/functions/v1/omnar-sso-bootstrap', (route) => route.fulfill({ status: 403, json: {} }))
  await page.getByRole('button', { name: `Workspace Kiln ${key}` }).click()
  await page.getByRole('menuitemcheckbox', { name: `Shop ${key}` }).click()
  await expect(page.getByText('Failed to switch workspace')).toBeVisible()
  await expect(page.getByRole('button', { name: `Workspace Kiln ${key}` })).toBeVisible()

  // The mention was done by being opened; the failed switch has not brought it back.
  await bell.click()
  await expect(news.getByText('Nothing new')).toBeVisible()
})
