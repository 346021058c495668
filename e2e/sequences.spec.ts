import { expect, test } from '@playwright/test'
import { sentTo } from './outbox'
import { signIn } from './signIn'

test('a sequence writes to whoever is added to its list, after it was whole', async ({ page }) => {
  await signIn(page, 'priya', '/marketing/sequences/new')
  await page.getByLabel('Name', { exact: true }).fill('For the press')
  await page.getByRole('button', { name: 'Activate' }).click()
  await expect(page.getByLabel('Subject')).toBeFocused()
  await page.keyboard.type('Pictures for you, {first_name}')
  await page.getByRole('textbox', { name: 'Message' }).fill('They are free to print.')
  await page.getByLabel('Begins when somebody is added to').click()
  await page.getByRole('option', { name: 'Press' }).click()
  await page.getByRole('button', { name: 'Activate' }).click()
  const question = page.getByRole('alertdialog')
  await expect(question).toContainText('people who are added to Press from now on.')
  await question.getByRole('button', { name: 'Activate' }).click()
  await expect(page.getByRole('button', { name: 'Pause' })).toBeVisible()
  const address = page.url()

  await page.goto('/marketing/segments')
  await page.getByRole('link', { name: 'Press' }).click()
  await page.getByRole('button', { name: 'Add people' }).first().click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('searchbox').fill('henrik dahl')
  await dialog.getByRole('checkbox', { name: /^Henrik Dahl/ }).check()
  await dialog.getByRole('button', { name: /^Add/ }).last().click()
  await expect(dialog).toBeHidden()
  await page.goto(`${address}?tab=people`)
  await expect(page.getByText('1 of 1 sent')).toBeVisible()
  const subjects = (await sentTo(page.request, 'henrik@nordhem.example')).map(({ subject }) => subject)
  expect(subjects).toContain('Pictures for you, Henrik')
})
