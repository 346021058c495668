import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

const card = (name: string) => `section[aria-label="${name}"]`

test('a member reads their day, sorts deals, and finds the choice again', async ({ page }) => {
  await signIn(page)
  await expect(page.getByRole('heading', { name: /^Good .*, Maya$/ })).toBeVisible()
  await expect(page.locator(card('Meetings'))).toContainText('Kiln schedule, weekly')
  await expect(page.locator(card('Tickets'))).toContainText('Chipped plates in order 3108')

  const deals = page.locator(card('Deals'))
  await deals.getByRole('button', { name: 'Choose how deals are sorted' }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Biggest' }).click()
  await expect(deals.getByRole('listitem').first()).toContainText('Retail launch, 14 stores')
  await page.reload()
  await expect(deals.getByRole('listitem').first()).toContainText('Retail launch, 14 stores')
})

test('home asks for nothing twice', async ({ page }) => {
  // In a company of one's own nobody else changes anything meanwhile.
  const { email } = await newOwner(page.request, 'Kiln of one question')
  await signIn(page, email)
  await expect(page.getByRole('heading', { name: /^Good / })).toBeVisible()

  const reads: string[] = []
  page.on('request', (request) => {
    // What the former page still asked for when it was left doesn't count.
    if (request.isNavigationRequest()) reads.length = 0
    // What is new in the chat is asked for once more when its news begin to arrive, and each channel asks what it missed.
    if (/\/rest\/v1\/(?!rpc\/(get_chat_unread_counts|recently_changed_tables))/.test(request.url()))
      reads.push(request.url())
  })
  // The company itself was made a moment ago, which may still arrive as news.
  await expect(async () => {
    await page.reload()
    await page.waitForLoadState('networkidle')
    await expect(page.getByRole('heading', { name: /^Good / })).toBeVisible()
    expect(reads.length).toBeGreaterThan(5)
    expect(reads.toSorted()).toEqual([...new Set(reads)].toSorted())
  }).toPass({ timeout: 50_000 })
})

test('a card that fails says so alone, and loads again when asked', async ({ page }) => {
  const tickets = '**/rest/v1/hub_support_tickets*'
  await page.route(tickets, (route) => route.fulfill({ status: 400, json: { code: '42501', message: 'no' } }))
  await signIn(page, 'nadia')
  // Cards further down ask once somebody scrolls there.
  await page.locator(card('Tickets')).scrollIntoViewIfNeeded()
  await expect(page.getByText('Tickets could not be loaded')).toBeVisible()
  await expect(page.locator(card('Deals')).getByRole('listitem')).toHaveCount(3)
  await page.unroute(tickets)
  await page.locator(card('Tickets')).getByRole('button', { name: 'Try again' }).click()
  await expect(page.locator(card('Tickets'))).toContainText('Chipped plates in order 3108')
})

test('a meeting is planned from any page, and called off', async ({ page }) => {
  await signIn(page, 'priya', '/settings/offline')
  await page.getByRole('button', { name: 'Create new' }).click()
  await page.getByRole('menuitem', { name: 'Meeting' }).click()
  await expect(page.getByLabel('Title')).toBeFocused()
  const title = `Glaze talk ${crypto.randomUUID().slice(0, 8)}`
  await page.keyboard.type(title)
  await page.getByRole('textbox', { name: 'Day', exact: true }).fill('tomorrow')
  await page.getByRole('button', { name: 'Schedule Meeting' }).click()
  // Cards further down ask once somebody scrolls there.
  await page.locator(card('Calendar')).scrollIntoViewIfNeeded()
  await page.locator(card('Calendar')).getByText(title).click()
  await page.getByRole('dialog', { name: title }).getByRole('button', { name: 'Edit' }).click()
  const event = page.getByRole('dialog', { name: 'Edit meeting' })
  await event.getByRole('button', { name: 'Delete' }).click()
  await expect(event).toBeHidden()
  await expect(page.getByRole('button', { name: title })).toHaveCount(0)
})
