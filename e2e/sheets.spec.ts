import { readFile } from 'node:fs/promises'
import { expect, type Page, test } from '@playwright/test'
import { wordsOf } from './pdfWords'
import { newOwner } from './people'
import { sheetCell as cell } from './sheetCell'
import { signIn } from './signIn'

async function goTo(page: Page, address: string) {
  const box = page.getByRole('textbox', { name: /^Cell reference/ })
  await box.fill(address)
  await box.press('Enter')
}

test('a sheet is begun, calculates, takes a row into a sum, and is read by a link', async ({ page, browser }) => {
  test.slow()
  const { email } = await newOwner(page.request, 'Kiln of numbers')
  await signIn(page, email, '/create')
  await page.getByRole('link', { name: /^Sheet/ }).click()
  await expect(page.getByRole('textbox', { name: 'Cell', exact: true })).toBeFocused()
  for (const [name, price] of [
    ['Plate', '48'],
    ['Bowl', '24.50'],
    ['Cup', '12'],
  ] as const) {
    await page.keyboard.type(name)
    await page.keyboard.press('Tab')
    await page.keyboard.type(price)
    await page.keyboard.press('Enter')
  }
  await goTo(page, 'B4')
  await page.keyboard.type('=su')
  await expect(page.getByRole('option', { name: /^SUM / })).toHaveAttribute('aria-selected', 'true')
  await page.keyboard.press('Enter')
  await cell(page, 1, 2).hover()
  await page.mouse.down()
  await cell(page, 3, 2).hover()
  await page.mouse.up()
  await page.keyboard.press('Enter')
  await expect(cell(page, 4, 2)).toHaveText('84.5')

  await cell(page, 2, 1).click({ button: 'right' })
  await page.getByRole('menuitem', { name: 'Rows' }).hover()
  await page.getByRole('menuitem', { name: 'Insert row above' }).click()
  await goTo(page, 'B2')
  await page.keyboard.type('10')
  await page.keyboard.press('Enter')
  await expect(cell(page, 5, 2)).toHaveText('94.5')
  await expect(page.getByRole('banner').getByText('Saved', { exact: true })).toBeVisible({ timeout: 30_000 })
  await page.reload()
  await expect(cell(page, 5, 2)).toHaveText('94.5')

  await page.getByRole('button', { name: 'Share' }).click()
  await page.getByRole('tab', { name: 'Links' }).click()
  await page.getByText('Anyone with a link').click()
  await page.getByRole('button', { name: 'Create link' }).click()
  await page.getByRole('button', { name: 'Create link' }).last().click()
  const link = await page.getByRole('textbox', { name: /link/i }).first().inputValue()
  const visitor = await browser.newPage()
  await visitor.goto(link)
  await expect(cell(visitor, 5, 2)).toHaveText('94.5')
})

test('a sheet leaves as a PDF with the letters that the grid shows', async ({ page }) => {
  const { email } = await newOwner(page.request, 'Kiln on paper')
  await signIn(page, email, '/create')
  await page.getByRole('link', { name: /^Sheet/ }).click()
  await expect(page.getByRole('textbox', { name: 'Cell', exact: true })).toBeFocused()
  for (const text of ['Glaze of the year', '1234567.5', 'طلاء 12 قطعة']) {
    await page.keyboard.type(text)
    await page.keyboard.press('Enter')
  }
  await goTo(page, 'A1')
  await page.getByRole('combobox', { name: 'Font', exact: true }).click()
  await page.getByRole('option', { name: 'Playfair Display' }).click()
  await expect
    .poll(() =>
      page.evaluate(() =>
        Array.from(document.fonts).some(({ family, status }) => /Playfair/.test(family) && status === 'loaded'),
      ),
    )
    .toBe(true)
  await page.getByRole('button', { name: 'Export', exact: true }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByText('PDF', { exact: true }).click()
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    dialog.getByRole('button', { name: 'Export', exact: true }).click(),
  ])
  const path = await download.path()
  const text = await wordsOf(path)
  expect(text).toContain('Glaze of the year')
  expect(text).toContain('1234567.5')
  expect(await readFile(path, 'latin1')).toContain('PlayfairDisplay-Regular')
})
