import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('somebody connects a drive, and brings a folder and a file over', async ({ page, request }) => {
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/brand/dam/files/workspace')
  await page.getByRole('button', { name: 'More choices' }).first().click()
  await page.getByRole('menuitem', { name: 'OneDrive' }).click()
  const dialog = page.getByRole('dialog', { name: 'Import from OneDrive' })
  const [agreeing] = await Promise.all([
    page.waitForEvent('popup'),
    dialog.getByRole('button', { name: 'Connect OneDrive' }).click(),
  ])
  await agreeing.getByRole('button', { name: 'Allow' }).click()
  await expect(dialog.getByText('kari@outside.example')).toBeVisible()
  await dialog.getByRole('checkbox', { name: 'Choose Firings' }).check()
  await dialog.getByRole('checkbox', { name: 'Choose Note.txt' }).check()
  await expect(dialog.getByText('5 files')).toBeVisible()
  await dialog.getByRole('button', { name: 'Import', exact: true }).click()
  await expect(page.getByText('Not imported: Broken.txt')).toBeVisible()
  await expect(page.getByText('Note.txt').first()).toBeVisible()
  await page.getByRole('link', { name: 'Firings' }).first().click()
  await expect(page.getByText('Raku.txt').first()).toBeVisible()
})
