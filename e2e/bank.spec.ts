/*
 * Takes bank statements and a supplier's invoice into new workspaces by file upload, and gives
 * each of them a second time to see that it is recognised. The bank test goes on to match the
 * imported lines, so its later counts rest on the two imports before.
 */
import { expect, test } from '@playwright/test'
import { pdfOf } from '~/backend/sample/files/assets/manuals'
import { newOwner } from './people'
import { signIn } from './signIn'

/**
 * Builds a statement in memory: one heading row, then the given lines, with semicolons between the
 * columns because the amounts use a comma for decimals.
 */
const statement = (...lines: string[]) => ({
  name: 'statement.csv',
  mimeType: 'text/csv',
  buffer: Buffer.from(['Dato;Forklaring;Beløp', ...lines].join('\n')),
})

test('a statement is taken in once, and its lines are matched with the keyboard', async ({ page }) => {
  const { email } = await newOwner(page.request, 'Kiln of savings')
  await signIn(page, email, '/finance/bank')
  await page.getByRole('heading', { name: 'No bank accounts yet' }).waitFor()
  await page.getByRole('button', { name: 'New Bank Account' }).click()
  await page.getByLabel('Account name').fill('Kiln savings')
  await page.getByRole('button', { name: 'Add account' }).click()
  const file = page.locator('input[type=file]')
  // The amount is written with a space for thousands, a decimal comma and a typographic minus
  // sign. “−1 250,50” must be read as −1,250.50.
  await file.setInputFiles(statement('14.05.2026;Card fee;−1 250,50', '14.05.2026;Kaffehuset Ro;7 200,00'))
  const lines = page.getByRole('list', { name: 'Lines of the statement' }).getByRole('listitem')
  await expect(lines.first()).toContainText('−1,250.50')
  await page.getByRole('button', { name: 'Import 2 lines' }).click()

  await page.getByRole('link', { name: 'Kiln savings' }).click()
  await page.getByRole('button', { name: 'Import Statement' }).click()
  // Two equal lines may be two real payments. One of them was imported before, so one counts as
  // known and the other is still new.
  await file.setInputFiles(statement('14.05.2026;Kaffehuset Ro;7 200,00', '14.05.2026;Kaffehuset Ro;7 200,00'))
  await expect(lines.first()).toContainText('Known')
  await page.getByRole('button', { name: 'Import 1 line' }).click()
  await page.getByRole('tab', { name: 'Imports' }).click()
  await expect(page.getByText('1 known already')).toBeVisible()

  await page.getByRole('button', { name: 'Reconcile' }).click()
  const rows = page.getByRole('list', { name: 'Lines of the bank' }).getByRole('listitem')
  // Two lines from the first statement and one from the second.
  await expect(rows).toHaveCount(3)
  const fee = rows.filter({ hasText: 'Card fee' })
  await fee.getByRole('button', { name: 'New Entry' }).click()
  await expect(page.getByLabel('Account', { exact: true })).toHaveValue(/Bank fees/)
  await page.getByRole('button', { name: 'Post and match' }).click()
  // Undo parts the line from its entry without deleting the entry.
  await fee.getByRole('button', { name: 'Undo' }).click()
  // The entry stays in the books, and fits.
  await expect(fee.getByRole('button', { name: 'Match' })).toBeVisible()
  // With the line in focus, Enter matches it to the entry that fits.
  await fee.focus()
  await page.keyboard.press('Enter')
  await expect(fee.getByRole('button', { name: 'Undo' })).toBeVisible()
  // Of the three lines the fee is matched, which leaves two.
  await expect(page.getByText('2 lines', { exact: true })).toBeVisible()
})

test('the paper of a supplier becomes a bill with one click, and is known the second time', async ({ page }) => {
  const { email } = await newOwner(page.request, 'Kiln of papers')
  await signIn(page, email, '/finance/inbox')
  const lines = ['Invoice no: L-7001', 'Date: 14.05.2026', 'VAT 250,00', 'Total EUR 1 250,00']
  // A real PDF is made from these lines, so number, date and amounts have to be read out of the
  // document.
  const buffer = Buffer.from(pdfOf([{ title: 'Leirverket', lines }]))
  const paper = { name: 'clay.pdf', mimeType: 'application/pdf', buffer }
  await page.locator('input[type=file]').setInputFiles(paper)
  const item = page.getByRole('listitem').filter({ hasText: 'clay.pdf' })
  // Reading the paper takes place after the upload, so it gets more time than other checks.
  await expect(item.getByText('Ready')).toBeVisible({ timeout: 15_000 })
  await item.getByRole('button', { name: 'Create bill' }).click()
  await expect(item.getByRole('link', { name: 'L-7001' })).toBeVisible()
  // The very same bytes and name are given again, and must be reported instead of becoming a
  // second item.
  await page.locator('input[type=file]').setInputFiles(paper)
  await expect(page.getByText('clay.pdf is here already')).toBeVisible()
})
