/*
 * Starts designs from the New Project dialog in two ways: from a size that the person saved, and
 * from an imported layout file. Each test makes an owner with a workspace of its own, so saved
 * sizes and projects from other runs do not get in the way. Both end in the editor, where the
 * result is read.
 */
import { expect, type Page, test } from '@playwright/test'
import { glazeBook } from '~/backend/sample/files/assets/glazeBook'
import { newOwner } from './people'
import { signIn } from './signIn'

async function openDialog(page: Page) {
  // More than one button on the page may bear this name; without first() the click would then fail
  // as ambiguous.
  await page.getByRole('button', { name: 'New Project' }).first().click()
  return page.getByRole('dialog', { name: 'New Project' })
}

test('a size is kept in its own unit, and a design begins with it', async ({ page }) => {
  const { email } = await newOwner(page.request, 'Kiln of sizes')
  await signIn(page, email, '/create/projects')
  const dialog = await openDialog(page)
  // The unit is chosen before the numbers, so 148 and 210 are typed as millimetres.
  await dialog.getByRole('radio', { name: 'mm' }).click()
  await dialog.getByLabel('Width').fill('148')
  await dialog.getByLabel('Height').fill('210')
  await dialog.getByLabel('Name, to keep this size').fill('Flyer')
  await dialog.getByRole('button', { name: 'Save size' }).click()
  await expect(dialog.getByRole('button', { name: 'Flyer, 148 × 210 mm' })).toBeVisible()
  // The same size a second time: it is turned down with a message, and the one button for it stays
  // unique for the click below.
  await dialog.getByRole('button', { name: 'Save size' }).click()
  await expect(page.getByText('That size is already saved.')).toBeVisible()
  await dialog.getByRole('button', { name: 'Flyer, 148 × 210 mm' }).click()
  await dialog.getByRole('button', { name: 'Create design' }).click()
  // Still 148 mm in the editor: the size was not turned into pixels on the way.
  await expect(page.getByLabel('W', { exact: true })).toHaveValue('148 mm')
})

test('a layout of four pages comes in, and the picture that lies elsewhere is named', async ({ page }) => {
  const { email } = await newOwner(page.request, 'Kiln of books')
  await signIn(page, email, '/create/projects')
  const dialog = await openDialog(page)
  await dialog.getByRole('tab', { name: 'Import' }).click()
  // With no media type given, the file has to be recognised by its name or its content.
  const file = { name: 'glaze-book.idml', mimeType: '', buffer: glazeBook() }
  await dialog.getByLabel('Import a file').setInputFiles(file)
  await expect(page.getByText('kiln at night.jpg')).toBeVisible({ timeout: 30_000 })
  await page.getByRole('button', { name: 'Continue without the rest' }).click()
  await expect(page.getByText('Page 1 of 4')).toBeVisible({ timeout: 30_000 })
  await expect(page.locator('[role="application"]').getByText('Glazes of the house')).toBeVisible()
})
