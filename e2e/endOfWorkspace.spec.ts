/*
 * Ends a workspace in both ways on offer, each confirmed by a mailed link: in 30 days, which the
 * owner then withdraws, and at once. The withdrawal has to come first, since the second request
 * needs the workspace to be there still. A second workspace gives the owner somewhere to land
 * afterwards.
 */
import { expect, test, type Page } from '@playwright/test'
import { sentTo } from './outbox'
import { newOwner } from './people'
import { signIn } from './signIn'

/**
 * Only files the request and returns once the page shows that it waits; the deletion itself needs
 * the mailed link, which the caller opens.
 */
async function ask(page: Page, button: string, name: string) {
  await page.goto('/settings/workspace?tab=end')
  await page.getByRole('button', { name: button }).click()
  await page.getByLabel('Type the name of the workspace').fill(name)
  await page.getByRole('button', { name: 'Send email' }).click()
  await expect(page.getByText('Waiting for your confirmation')).toBeVisible()
}

test('an owner deletes a workspace by a mailed link, and can withdraw it for 30 days', async ({ page, request }) => {
  const { email, client } = await newOwner(request, 'Maya’s kiln')
  await client.functions.invoke('provision-workspace', { body: { name: 'The other one' } })
  await client.functions.invoke('omnar-sso-bootstrap', { body: {} })
  await signIn(page, email)
  const isHere = page.getByRole('button', { name: 'Workspace Maya’s kiln' })
  // The owner has two workspaces, and either may be open after signing in. isVisible answers at
  // once without waiting, but a button that is merely late does no harm: the branch then picks the
  // same workspace again.
  if (!(await isHere.isVisible())) {
    await page.getByRole('button', { name: /^Workspace / }).click()
    await page.getByRole('menu').getByText('Maya’s kiln').click()
  }
  await expect(isHere).toBeVisible()
  // The straight apostrophe and the double space are deliberate: the typed name has to be accepted
  // although it differs from the stored one in both.
  await ask(page, 'Delete in 30 days', "Maya's  kiln")
  // Looks into the outbox anew at each call, because the second request sends a link of its own.
  const link = async () => (await sentTo(request, email))[0]?.link?.href ?? ''
  await page.goto(await link())
  await page.getByRole('button', { name: 'Delete in 30 days' }).click()
  await expect(page.getByText(/^Maya’s kiln is deleted on/)).toBeVisible()
  await page.goto('/settings/workspace?tab=end')
  await expect(page.getByText(/^This workspace is deleted on/)).toBeVisible()
  await page.getByRole('button', { name: 'Keep workspace' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Keep workspace' }).click()
  await expect(page.getByRole('button', { name: 'Delete at once' })).toBeVisible()

  await ask(page, 'Delete at once', 'Maya’s kiln')
  await page.goto(await link())
  await page.getByRole('button', { name: 'Delete at once' }).click()
  await expect(page.getByRole('button', { name: 'Workspace The other one' })).toBeVisible()
  await expect(page).toHaveURL('/home')
})
