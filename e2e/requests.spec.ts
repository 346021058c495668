import { expect as expectSoon, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

/** A change passes through several requests before it is seen, on machines that are busy. */
const expect = expectSoon.configure({ timeout: 15_000 })

test('a request is sent, taken by whoever is quicker, and goes on as a task', async ({ page }) => {
  const title = `Shelf ${crypto.randomUUID().slice(0, 8)}`
  const { owner, member } = await newTeam(page.request, `Kiln of ${title}`)
  await signIn(page, owner.email, '/essentials/flow/requests?new&view=board')
  const dialog = page.getByRole('dialog', { name: 'New request' })
  await dialog.getByRole('textbox', { name: 'What do you need?' }).fill(title)
  await dialog.getByRole('button', { name: 'Send request' }).click()
  const sheet = page.getByRole('dialog', { name: /^REQ-/ })
  await expect(sheet.getByRole('heading', { name: title })).toBeVisible()

  const { data } = await member.client.from('hub_work_requests').select('id').eq('title', title).single().throwOnError()
  // Keeps the page from hearing of it before the click.
  await page.route(/accept_request/, async (route) => {
    await member.client.rpc('accept_request', { p_request_id: data.id }).throwOnError()
    await route.continue()
  })
  await sheet.getByRole('button', { name: 'Assign to me' }).click()
  await expect(page.getByText('Bo Vik already has this request')).toBeVisible()

  await sheet.getByRole('button', { name: 'Make a task' }).click()
  await page.getByRole('dialog', { name: 'New Task' }).getByRole('button', { name: 'Create task' }).click()
  await sheet.getByRole('link', { name: 'Open the task made of this' }).click()
  await expect(page.getByRole('dialog').getByRole('link', { name: new RegExp(`REQ-\\d+ ${title}`) })).toBeVisible()
})
