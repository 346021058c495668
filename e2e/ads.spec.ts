import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('accounts are connected and read, a campaign is paused, its budget raised once, and everything stopped', async ({
  page,
  request,
  context,
}) => {
  test.setTimeout(120_000)
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/marketing/ads')
  await page.getByRole('button', { name: 'New Ad Campaign' }).first().click()
  await page.getByRole('dialog').getByLabel('Name').fill('Mugs for autumn')
  await page.getByRole('button', { name: 'Create draft' }).click()
  await expect(page.getByText('Please connect your ad platform first')).toBeVisible()
  await page.goto('/marketing?tab=advertise&adtab=platforms')
  const google = page.getByRole('region', { name: 'Google Ads' })
  await google.getByRole('button', { name: 'Connect' }).click()
  const [agreed] = await Promise.all([
    page.waitForEvent('popup'),
    google.getByRole('button', { name: 'Continue to Google Ads' }).click(),
  ])
  await agreed.getByLabel('Account').fill(`${crypto.randomUUID()}@outside.example`)
  await agreed.getByRole('button', { name: 'Allow' }).click()
  const norway = google.getByRole('listitem', { name: 'Kiln Norway' })
  await expect(norway.getByText('Never Synced')).toBeVisible()
  await google.getByRole('button', { name: 'Sync all' }).click()
  await expect(page.getByText('Synced 2/2 google accounts')).toBeVisible()

  await page.getByRole('tab', { name: 'Campaigns' }).click()
  await page.getByRole('button', { name: 'New Ad Campaign' }).first().click()
  const draft = page.getByRole('dialog')
  await expect(draft.getByLabel('Name')).toHaveValue('Mugs for autumn')
  await draft.getByRole('combobox', { name: 'Platform' }).click()
  await page.getByRole('option', { name: 'Google Ads' }).click()
  await draft.getByRole('button', { name: 'Create draft' }).click()
  await expect(page.getByRole('heading', { name: 'Mugs for autumn' })).toBeVisible()
  await expect(page.getByText('Not on the network')).toBeVisible()
  await page.getByRole('link', { name: 'Ads', exact: true }).last().click()
  await page.getByRole('button', { name: /^Account:/ }).click()
  await page.getByRole('menuitemcheckbox', { name: /^Kiln at google/ }).click()
  const glazes = page.getByRole('row', { name: /Autumn glazes, search/ })
  await expect(glazes).toHaveCount(1)
  await expect(glazes.getByText('Active')).toBeVisible()
  // After midnight here the network still has the day before.
  await expect(page.getByText(/^€5(40|22)$/).first()).toBeVisible()

  await glazes.getByRole('checkbox').click()
  await page.getByRole('button', { name: 'Budgets' }).click()
  await page.getByRole('dialog').getByLabel('By', { exact: true }).fill('50')
  await page.getByRole('dialog').getByRole('button', { name: 'Change budgets' }).click()
  await page.getByRole('button', { name: /^Review 1/ }).click()
  // A tab that hears nothing of what happens elsewhere.
  const other = await context.newPage()
  await other.routeWebSocket(/realtime/, () => {})
  await other.goto('/marketing/ads')
  await other.getByRole('button', { name: /^Review 1/ }).click()
  await expect(other.getByRole('dialog').getByText('€30.00')).toBeVisible()
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('Nothing waits for you')).toBeVisible()
  await other.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  await expect(other.getByText('Somebody has confirmed this change already')).toBeVisible()
  await expect(other.getByText('Nothing waits for you')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(glazes.getByText('€30', { exact: true })).toBeVisible()

  await page.getByRole('button', { name: 'More', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Stop all ads' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Stop all ads' }).click()
  await expect(page.getByText('All ads are stopped: 2 campaigns were paused')).toBeVisible()
  await expect(glazes.getByText('Paused')).toBeVisible()
  await other.keyboard.press('Escape')
  await other.getByRole('link', { name: 'Autumn glazes, search' }).first().click()
  await other.getByRole('button', { name: 'Activate' }).click()
  await expect(other.getByText(/All ads are stopped. Until that is lifted/).first()).toBeVisible()
  await page.getByRole('button', { name: 'Lift the stop' }).click()
  await expect(page.getByText('Ads can start again')).toBeVisible()
})

test('who may only view reads figures, and finds nothing that changes them', async ({ page }) => {
  await signIn(page, 'ida', '/marketing/ads')
  const list = page.getByRole('main')
  await expect(list.getByRole('link', { name: 'Visit the studio' })).toBeVisible()
  await expect(list.getByRole('button', { name: /New Ad Campaign|^Pause/ })).toHaveCount(0)
  await list.getByRole('link', { name: 'Visit the studio' }).click()
  await expect(page.getByRole('region', { name: 'Spend' })).toBeVisible()
  await expect(page.getByRole('button', { name: /^(Pause|Activate)$/ })).toHaveCount(0)
})
