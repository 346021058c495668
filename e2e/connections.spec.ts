import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('a person connects an account in a small window, may refuse, and disconnects; the workspace does so by itself', async ({
  page,
  request,
}) => {
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/settings/my-connections')
  const google = page.getByRole('listitem', { name: 'Google', exact: true })
  await google.getByRole('button', { name: 'Connect' }).click()
  await expect(google.getByText('Your name and email address')).toBeVisible()

  const [refused] = await Promise.all([
    page.waitForEvent('popup'),
    google.getByRole('button', { name: 'Continue to Google' }).click(),
  ])
  await refused.getByRole('button', { name: 'Refuse' }).click()
  await expect(google.getByText('You did not agree at Google')).toBeVisible()

  const account = `${crypto.randomUUID()}@outside.example`
  const [agreed] = await Promise.all([
    page.waitForEvent('popup'),
    google.getByRole('button', { name: 'Retry' }).click(),
  ])
  await agreed.getByLabel('Account').fill(account)
  await agreed.getByRole('button', { name: 'Allow' }).click()
  await expect.poll(() => agreed.isClosed()).toBe(true)
  await expect(google.getByText('Connected', { exact: true })).toBeVisible()
  await expect(google.getByText(account)).toBeVisible()

  await google.getByRole('button', { name: 'More for Google' }).click()
  await page.getByRole('menuitem', { name: 'Disconnect' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Disconnect' }).click()
  await expect(google.getByText('Not connected')).toBeVisible()

  // Where windows are blocked the page goes to the service itself.
  await page.goto('/settings/connections')
  await page.evaluate(() => (window.open = () => null))
  const slack = page.getByRole('listitem', { name: 'Slack' })
  await slack.getByRole('button', { name: 'Connect' }).click()
  await slack.getByRole('button', { name: 'Continue to Slack' }).click()
  await page.getByRole('button', { name: 'Allow' }).click()
  await expect(slack.getByText('Connected', { exact: true })).toBeVisible()
  await expect(page).toHaveURL(/\/settings\/connections$/)
})
