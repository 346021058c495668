/*
 * Records shares and options for a company and checks the figures that the app works out from
 * them: totals, percentages and vesting. The first test issues shares in an entity and transfers
 * part of them; the second grants options, pauses and resumes the grant, and exercises options of
 * another holder. Both work in the company of a fixed account, so the expected numbers also depend
 * on what it already holds.
 */
import { expect, test, type Page } from '@playwright/test'
import { signIn } from './signIn'

/**
 * Typing narrows the list, and the first fitting option is taken. The option defaults to the typed
 * name; a pattern serves where another part of the entry should decide, as with /Employee/.
 * Options are sought in the whole page, not just inside the dialog.
 */
async function choosePerson(page: Page, field: string, name: string, option: string | RegExp = name) {
  await page.getByRole('dialog').getByRole('combobox', { name: field }).fill(name)
  await page.getByRole('option', { name: option }).first().click()
}

test('a company records its first shares, and everything says who owns it', async ({ page }) => {
  await signIn(page, 'maya', '/ops/equity')
  await page.getByRole('button', { name: /^Entity: / }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Halden Shop' }).click()
  const dialog = page.getByRole('dialog')
  await page.getByRole('button', { name: 'Add share class' }).click()
  await dialog.getByRole('textbox', { name: 'Name' }).fill('Ordinary')
  await dialog.getByRole('spinbutton', { name: 'Authorized shares' }).fill('30,000')
  await dialog.getByRole('button', { name: 'Create share class' }).click()

  await page.getByRole('button', { name: 'Issue shares' }).click()
  await dialog.getByRole('combobox', { name: 'Holder' }).fill('Ragna Moe')
  // This holder is not on record yet, so the option that creates one is taken where choosePerson
  // would pick an existing entry.
  await page.getByRole('option', { name: /Create/ }).click()
  await dialog.getByRole('spinbutton', { name: 'Shares' }).fill('1,000')
  await dialog.getByRole('spinbutton', { name: 'Price per share' }).fill('0.25')
  // 1,000 shares at 0.25 each come to 250.
  await expect(dialog.getByText('€250 in all')).toBeVisible()
  await dialog.getByRole('button', { name: 'Record transaction' }).click()
  // The percentage is of the shares issued, not of the 30,000 authorized, which would give 3.33%.
  await expect(page.getByRole('row', { name: /Ragna Moe Ordinary 1,000 100\.00%/ })).toBeVisible()

  await page.getByRole('link', { name: 'Ragna Moe' }).click()
  await page.getByRole('button', { name: 'Transfer shares' }).click()
  await choosePerson(page, 'To', 'Oskar Nyman')
  // One share more than the holder owns, to meet the limit exactly. The 400 that follow leave 600
  // of 1,000, hence the 60.00% below.
  await dialog.getByRole('spinbutton', { name: 'Shares' }).fill('1,001')
  await expect(dialog.getByText('This holder has only 1,000 of these shares')).toBeVisible()
  await dialog.getByRole('spinbutton', { name: 'Shares' }).fill('400')
  await dialog.getByRole('button', { name: 'Record transaction' }).click()
  await expect(page.getByText('shares, 60.00% of those issued')).toBeVisible()
})

test('options are granted with an agreement, paused and exercised', async ({ page }) => {
  await signIn(page, 'maya', '/ops/equity/grants')
  const dialog = page.getByRole('dialog')
  await page.getByRole('button', { name: 'New grant' }).click()
  await choosePerson(page, 'For', 'Nadia Rossi', /Employee/)
  await dialog.getByRole('spinbutton', { name: 'Shares' }).fill('4,800')
  // The first portion to vest is a quarter of the grant: 4,800 / 4 = 1,200.
  await expect(dialog.getByText(/^1,200 vest on /)).toBeVisible()
  await dialog.getByRole('button', { name: 'Issue grant' }).click()
  await expect(page.getByText('Grant agreement sent to nadia@halden.example')).toBeVisible({ timeout: 30_000 })
  await page.getByRole('link', { name: 'Nadia Rossi' }).click()
  await expect(page.getByRole('region', { name: 'Agreement' }).getByText('Sent')).toBeVisible()
  await page.getByRole('button', { name: 'Pause' }).click()
  await expect(page.getByText('Paused').first()).toBeVisible()
  await page.getByRole('button', { name: 'Resume' }).click()
  // Pause is offered again only after the grant has resumed, so its return confirms the step.
  await expect(page.getByRole('button', { name: 'Pause' })).toBeVisible()

  await page.goto('/ops/equity/grants')
  // The exercise uses a grant that was there before this test, as the one just issued has yet to
  // reach its first vesting date.
  await page.getByRole('link', { name: 'Jonas Lind' }).click()
  await page.getByRole('button', { name: 'Record exercise' }).click()
  await dialog.getByRole('spinbutton', { name: 'Shares' }).fill('1,000')
  await dialog.getByRole('button', { name: 'Record exercise' }).click()
  await expect(page.getByText('Options exercised — shares added to cap table')).toBeVisible()
  // Leads to the holder's page, where the exercised options must now count as issued shares.
  await page.getByRole('link', { name: 'Jonas Lind' }).click()
  await expect(page.getByText('shares, 0.10% of those issued')).toBeVisible()
})
