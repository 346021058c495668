/*
 * Tests two ways in which figures reach the ledger: an entry written by hand and later corrected,
 * and opening balances read from the file of an old chart. Both follow the rule that debit and
 * credit must be equal: the first test breaks it once on purpose, the second compares the totals
 * at its end.
 */
import { expect, test, type Page } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

/**
 * Thousands are parted by a space and decimals by a comma. The sums fit: 1 250,50 and 40 000,00
 * make 41 250,50, which the share capital balances with a minus. The heading and the total have no
 * code, and are no accounts.
 */
const chart = `Code;Account name;Type;Balance
Assets;;;
1920;Bank;Bank;1 250,50
1250;Clay press;Fixed assets;40 000,00
Total Assets;;;41 250,50
2000;Share capital;Equity;-41 250,50
9999;Old till;Current assets;0,00`

/**
 * Fills one line of the open entry. The place counts from zero and picks the account field and the
 * amount field of the given side alike, so each line must show one of both. The account is chosen
 * from the suggestions, since typing alone only searches.
 */
async function writeLine(page: Page, place: number, account: string, side: 'Debit' | 'Credit', amount: string) {
  const field = page.getByRole('combobox', { name: 'Account' }).nth(place)
  await field.fill(account)
  await page.getByRole('option', { name: account }).first().click()
  await page
    .getByRole('spinbutton', { name: new RegExp(side) })
    .nth(place)
    .fill(amount)
}

test('an entry is written, posted once it balances, and corrected by others', async ({ page }) => {
  const { email } = await newOwner(page.request, 'Kiln of entries')
  await signIn(page, email, '/finance/ledger')
  await page.getByRole('button', { name: 'Set up accounts' }).click()
  await page.getByRole('button', { name: 'New Entry' }).click()
  await page.getByRole('textbox', { name: 'Description' }).fill('Repair of the wheel')
  await writeLine(page, 0, '6600', 'Debit', '120.50')
  await writeLine(page, 1, '1000', 'Credit', '120')
  // 120.50 in debit against 120 in credit leaves 0.50. The credit of the second line is then set
  // right before posting.
  await expect(page.getByText('0.50 apart')).toBeVisible()
  await page
    .getByRole('spinbutton', { name: /Credit/ })
    .nth(1)
    .fill('120.50')
  const receipt = { name: 'receipt.txt', mimeType: 'text/plain', buffer: Buffer.from('Wheel, 120.50') }
  await page.getByLabel('Receipts').setInputFiles(receipt)
  await page.getByRole('button', { name: 'Post entry' }).click()
  await expect(page.getByRole('heading', { name: 'Repair of the wheel' })).toBeVisible()
  await expect(page.getByRole('link', { name: /receipt.txt/ })).toBeVisible()

  await page.getByRole('button', { name: 'Correct' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Correct' }).click()
  // The number of the entry differs from run to run, so only its form is checked.
  await expect(page.getByRole('textbox', { name: 'Reference' })).toHaveValue(/^JE-\d+-CORRECTED$/)
  await page.getByRole('button', { name: 'Cancel' }).click()
  // The reversal was made when the correction began. Cancelling the form does not take it back,
  // and the corrected entry can still be written from here.
  await expect(page.getByText(/^The reversal of JE-\d+ stands$/)).toBeVisible()
  await page.getByRole('button', { name: 'Write corrected entry' }).click()
  await page.getByRole('button', { name: 'Post entry' }).click()
  await expect(page.getByRole('heading', { name: /^Correction of JE-\d+ — Repair of the wheel$/ })).toBeVisible()
})

test('the books of a company begin with the accounts and balances of an old chart', async ({ page }) => {
  await signIn(page, 'elin', '/finance/ledger/opening-balances')
  await page.getByRole('button', { name: /^Entity: / }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Halden Shop' }).click()
  await page.getByRole('radio', { name: /Read them from a file/ }).click()
  await page.getByRole('button', { name: 'Continue' }).click()
  const file = { name: 'chart.csv', mimeType: 'text/csv', buffer: Buffer.from(chart) }
  await page.getByLabel('Balances or chart of accounts').setInputFiles(file)
  // The old till has a balance of 0,00, so leaving it out does not disturb the sums.
  await page.getByRole('button', { name: /Old till/ }).click()
  await page.getByRole('radio', { name: 'Leave out' }).click()
  await page.getByRole('button', { name: 'Review' }).click()
  await page.getByRole('button', { name: 'Post balances' }).click()
  await page.getByRole('button', { name: 'Trial Balance' }).click()
  await expect(page.getByRole('row', { name: /1250 Clay press.*40,000.00/ })).toBeVisible()
  const total = await page.getByRole('row', { name: /^Total/ }).innerText()
  // Takes the first two runs of digits, commas and points: a row such as Total 41,250.50 41,250.50
  // gives the debit and then the credit. They are compared as text, in the form the page shows.
  const [debit, credit] = total.match(/[\d,.]+/g) ?? []
  expect(debit).toBe(credit)
})
