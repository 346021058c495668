import { expect, test, type Page } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

const passphrase = 'kiln harbour lantern oak'

async function choosePassphrase(page: Page) {
  await page.getByLabel('New passphrase', { exact: true }).fill(passphrase)
  await page.getByLabel('The same passphrase again', { exact: true }).fill(passphrase)
  await page.getByRole('button', { name: 'Save passphrase' }).click()
}

async function unlockAgain(page: Page) {
  await page.reload()
  await page.getByLabel('Passphrase', { exact: true }).fill(passphrase)
  await page.getByRole('button', { name: 'Unlock' }).click()
}

test('a login is kept, copied and shared with a colleague, who reads it once they are let in', async ({
  page,
  browser,
}) => {
  const { owner, member } = await newTeam(page.request, 'Kiln & Co')
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await signIn(page, owner.email, '/ops/passwords')
  await page.getByLabel('New passphrase', { exact: true }).fill('password')
  await page.getByRole('button', { name: 'Save passphrase' }).click()
  await expect(page.getByText('This is too easy to guess')).toBeVisible()
  await choosePassphrase(page)

  await page.getByRole('main').getByRole('button', { name: 'Add login' }).last().click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Name', { exact: true }).fill('Supplier portal')
  await dialog.getByLabel('Username').fill('orders')
  await dialog.getByRole('button', { name: 'Generate' }).click()
  await expect(dialog.getByText('Very strong')).toBeVisible()
  const password = await dialog.getByLabel('Password', { exact: true }).inputValue()
  await dialog.getByLabel('Name of the collection').fill('Sales tools')
  await dialog.getByRole('button', { name: 'Add login' }).click()

  const panel = page.getByRole('complementary', { name: 'Login', exact: true })
  await panel.getByRole('button', { name: 'Copy: Password' }).click()
  await expect(page.getByText('Copied — clipboard clears in 30s')).toBeVisible()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(password)

  await page.getByRole('button', { name: 'Add a second person' }).click()
  await dialog.getByLabel('Add a colleague').click()
  await page.getByRole('option', { name: 'Bo Vik' }).click()
  await dialog.getByRole('button', { name: 'Share', exact: true }).click()
  await expect(dialog.getByText('Has not opened Passwords yet')).toBeVisible()

  const desk = await (await browser.newContext()).newPage()
  await signIn(desk, member.email, '/ops/passwords')
  await choosePassphrase(desk)
  await expect(desk.getByRole('main').getByText('Waiting for a colleague')).toBeVisible()

  await unlockAgain(page)
  await page.getByRole('button', { name: 'Let in' }).click()
  await expect(page.getByRole('button', { name: 'Let in' })).toBeHidden()

  await unlockAgain(desk)
  await desk.getByRole('main').getByRole('link', { name: 'Sales tools' }).click()
  await desk.getByRole('button', { name: 'Supplier portal' }).click()
  await desk.getByRole('button', { name: 'Show', exact: true }).click()
  await expect(desk.getByText(password, { exact: true })).toBeVisible()
  await desk.getByRole('main').getByRole('button', { name: 'Lock' }).first().click()
  await expect(desk.getByText(password, { exact: true })).toBeHidden()
  await expect(desk.getByText('Your passwords are locked')).toBeVisible()
})
