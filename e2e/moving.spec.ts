/*
 * Follows a move of an old workspace from the offer, through a reload halfway, to the finished
 * workspace, and then takes it back. The account is marked as coming from the old product before
 * its first sign-in, and the migration's id in the address is what the reloaded page has to go by.
 */
import { expect, test } from '@playwright/test'
import { newPerson } from './people'
import { signIn } from './signIn'

// The files come over while the page waits.
test.describe.configure({ timeout: 90_000 })

test('somebody brings their old workspace over, comes back to see how far it is, and works in it', async ({
  page,
  request,
}) => {
  const { email, client } = await newPerson(request)
  await client.auth.updateUser({ data: { from_glimmora: 'true' } })
  await signIn(page, email, '/auth/migrate')
  await page.getByRole('button', { name: /^Halden Studio/ }).click()
  await expect(page.getByText('Files: 60')).toBeVisible()
  // Pressed twice in quick succession, as impatient people do; the steps below expect a single
  // arrival.
  await page.getByRole('button', { name: 'Bring it over' }).dblclick()
  // The reload has to wait for the id, or there would be no migration in the address to come back
  // to.
  await page.waitForURL(/migrationId=/)
  await page.reload()
  // Gets 60 of the test's 90 seconds, since the files are still being copied after the reload.
  await expect(page.getByRole('heading', { name: 'Halden Studio has arrived' })).toBeVisible({ timeout: 60_000 })
  // One unreadable file is reported by name and does not keep the rest from arriving.
  await page.getByText('Files that could not be read: 1').click()
  await expect(page.getByText('Note 4.txt')).toBeVisible()
  await page.getByRole('button', { name: 'Open workspace' }).click()
  await page.waitForURL('/home')
  await expect(page.getByRole('button', { name: 'Workspace Halden Studio' })).toBeVisible()

  await page.goto('/settings/migration-history')
  await page.getByRole('button', { name: 'Take back' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('button', { name: 'Workspace Halden Studio' }).click()
  // Locked again, beside the workspace that it had filled.
  await expect(page.getByRole('menuitem', { name: 'Halden Studio' })).toBeVisible()
})
