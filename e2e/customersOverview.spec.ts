import { expect, test } from '@playwright/test'
import { sentTo } from './outbox'
import { newTeam } from './people'
import { signIn } from './signIn'

test('a new workspace takes its first steps with customers, and everyone arranges their own cards', async ({
  page,
  request,
}) => {
  const { owner, member, workspace_id } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email)
  // What was said at the sign-up is not asked for again, and customers open at once.
  await page.goto('/customers')
  const steps = page.getByRole('region', { name: 'First steps with customers' })
  await steps.getByRole('link', { name: /Get ready to sell/ }).click()
  await expect(page.getByRole('button', { name: 'Change' })).toBeVisible()
  for (const title of ['Your apps', 'Your customers so far']) {
    await expect(page.getByRole('heading', { name: title })).toBeVisible()
    await page.getByRole('button', { name: 'Skip this step' }).click()
  }
  const address = `${crypto.randomUUID()}@kiln.example`
  await page.getByLabel('Email address').fill(address)
  await page.getByRole('button', { name: 'Send a code to this address' }).click()
  await expect(page.getByLabel('The code from the email')).toBeFocused()
  const [mail] = await sentTo(request, address)
  await page.keyboard.type(mail?.code === '000000' ? '111111' : '000000')
  await expect(page.getByText('Invalid code')).toBeVisible()
  await page.keyboard.type(mail?.code ?? '')
  await expect(page.getByText('Your address is confirmed')).toBeVisible()
  await expect(page).toHaveURL(/home/)
  await page.goto('/customers')
  await steps.getByRole('link', { name: /Add your first contact/ }).click()
  await page.getByLabel('First name').fill('Ingrid')
  await page.getByRole('dialog').getByRole('button', { name: 'Create contact' }).click()
  await expect(page).toHaveURL(/contacts/)
  await page.getByRole('link', { name: 'Overview' }).click()
  await expect(steps.getByLabel('Done')).toHaveCount(1)
  await owner.client.from('hub_deals').insert({ workspace_id, name: 'First cups' }).throwOnError()
  await page.reload()
  const card = (name: string) => page.getByRole('region', { name, exact: true })
  await expect(card('Recent Activity')).toContainText('First cups')
  await expect(steps).toBeHidden()

  const cards = page.getByRole('list', { name: 'Cards' }).locator('section[aria-label]')
  const order = () => cards.evaluateAll((all) => all.map((one) => one.getAttribute('aria-label')))
  for (const name of ['Contacts', 'Announcements']) {
    await page.getByRole('button', { name: 'Add card' }).click()
    await page.getByRole('menuitem', { name }).click()
  }
  await card('My tasks with customers').getByRole('button', { name: 'Drag to reorder' }).focus()
  for (const key of ['Space', 'ArrowLeft', 'Space']) await page.keyboard.press(key, { delay: 50 })
  await expect.poll(async () => (await order())[0]).toBe('My tasks with customers')
  const options = (name: string) => card(name).getByRole('button', { name: 'Size and place of the card' })
  await options('Contacts').click()
  await page.getByRole('button', { name: 'Remove card' }).click()
  await options('Recent Activity').click()
  const stored = page.waitForResponse(/arrange_dashboard/)
  await page.getByRole('button', { name: /^Large/ }).click()
  await stored
  const { data: news } = await owner.client
    .from('platform_announcements')
    .select('id')
    .eq('title', 'Work without a connection')
    .single()
    .throwOnError()
  const about = { workspace_id, announcement_id: news.id }
  await member.client
    .from('announcement_comments')
    .insert({ ...about, content: 'Does it hold on a train?' })
    .throwOnError()
  await member.client
    .from('announcement_reactions')
    .insert({ ...about, reaction: '🎉' })
    .throwOnError()
  const arranged = ['My tasks with customers', 'Deals that close soon', 'Recent Activity', 'Announcements']
  await page.reload()
  await expect.poll(order).toEqual(arranged)

  await card('Announcements')
    .getByRole('link', { name: /Work without a connection/ })
    .click()
  const article = page.getByRole('article').filter({ hasText: 'Work without a connection' })
  const party = article.getByRole('button', { name: /^🎉/ })
  await expect(party).toHaveText('🎉 1')
  await party.click()
  await expect(party).toHaveText('🎉 2')
  await party.click()
  await expect(party).toHaveText('🎉 1')
  await article.getByRole('button', { name: 'Reply' }).click()
  await page.keyboard.type('It does')
  await page.keyboard.press('Enter')
  await expect(article.getByRole('list', { name: 'Comments' })).toContainText('It does')
})
