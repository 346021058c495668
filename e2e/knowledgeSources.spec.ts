/*
 * Begins an empty knowledge base with suggested folders, then imports a website into it and opens
 * one of the imported pages. The folders come first, as the suggestions belong to a base that
 * holds nothing yet.
 */
import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('somebody begins the knowledge base with a few folders, and fills it from a website', async ({
  page,
  request,
}) => {
  const { owner } = await newTeam(request, 'Kiln of sources')
  await signIn(page, owner.email, '/intelligence/kb')
  await page.getByRole('button', { name: /^Legal/ }).click()
  await page.getByRole('textbox', { name: 'Folder 1' }).fill('Policies')
  await page.getByRole('button', { name: 'Start with these folders' }).click()
  // With Policies as the name of the first folder two of them are called the same, so nothing is
  // created and the names can still be changed.
  await expect(page.getByRole('alert')).toContainText('Folder names must be unique.')
  await page.getByRole('textbox', { name: 'Folder 1' }).fill('Deals')
  await page.getByRole('button', { name: 'Leave out Templates' }).click()
  await page.getByRole('button', { name: 'Start with these folders' }).click()
  await expect(page.getByRole('link', { name: /^Deals/ })).toBeVisible()

  await page.getByRole('button', { name: 'Import' }).first().click()
  await page.getByRole('menuitem', { name: 'Website' }).click()
  const dialog = page.getByRole('dialog', { name: 'Import from Website' })
  // The address is given without https, as people type it.
  await dialog.getByRole('textbox', { name: 'Address' }).fill('halden.example')
  await dialog.getByRole('button', { name: 'Import website' }).click()
  // The message may stand in more than one place, and a check of several matches at once would
  // fail.
  await expect(page.getByText('Ingested 18 pages into the knowledge base').first()).toBeVisible({ timeout: 30_000 })
  await expect(dialog).toBeHidden()
  await page.getByRole('link', { name: 'Pine' }).click()
  await expect(page.getByText('It is safe for food.')).toBeVisible()
  await expect(page.getByText('Imported from')).toBeVisible()
})
