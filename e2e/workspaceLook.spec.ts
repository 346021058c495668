import { writeFile } from 'node:fs/promises'
import { expect, test, type Page } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

const logo = '<svg xmlns="http://www.w3.org/2000/svg" width="90" height="30"><path d="M0 0h90v30H0z"/></svg>'

/** The sheets of paper that a printed page fills. */
async function sheetsOf(page: Page): Promise<number> {
  const file = await page.pdf({ preferCSSPageSize: true })
  return file.toString('latin1').match(/\/Type\s*\/Page\b/g)?.length ?? 0
}

test.describe.configure({ timeout: 60_000 })

test('a new look shows on an invoice while it is chosen, then in the frame and on all documents, also on paper', async ({
  page,
  request,
}) => {
  const name = `Kiln ${crypto.randomUUID().slice(0, 8)}`
  const { email } = await newOwner(request, name)
  await signIn(page, email, '/settings/workspace')
  const invoice = page.frameLocator('iframe[title="Document preview"]').locator('.zorvex-doc')
  await expect(invoice.locator('.brand-name').first()).toHaveText(name)

  const picture = page.locator('input[type=file]').first()
  const large = test.info().outputPath('large.png')
  await writeFile(large, Buffer.alloc(5 * 1024 * 1024 + 1))
  await picture.setInputFiles(large)
  await expect(page.getByText('Image must be under 5MB')).toBeVisible()
  await picture.setInputFiles({ name: 'logo.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(logo) })
  await expect(invoice.locator('img.logo')).toBeVisible()
  await page.getByRole('button', { name: /^Primary/ }).click()
  await page.getByLabel('Hex value').fill('#b9563a')
  await page.keyboard.press('Enter')
  await expect(invoice.locator('.brand-name').first()).toHaveCSS('color', 'rgb(185, 86, 58)')
  await page.keyboard.press('Escape')
  await page.getByLabel('Workspace name').fill(`${name} AS`)
  await expect(invoice.locator('.brand-name').first()).toHaveText(`${name} AS`)
  await page.getByRole('button', { name: 'Save changes' }).click()
  await expect(page.getByRole('button', { name: `Workspace ${name} AS` })).toBeVisible()

  await page.getByRole('tab', { name: 'Documents' }).click()
  const generate = page.getByRole('button', { name: 'Generate branded documents' }).first()
  await generate.click()
  await expect(page.getByText('13 branded documents generated')).toBeVisible()
  await generate.click()
  await expect(page.getByText('All documents for this style already exist')).toBeVisible()
  await page.getByRole('button', { name: 'Change style' }).click()
  const styles = page.getByRole('dialog')
  await styles.getByRole('button', { name: 'Classic', exact: true }).click()
  await expect(styles.getByRole('listitem')).toHaveCount(2)
  await styles.getByRole('button', { name: /^Executive/ }).click()
  await styles.getByRole('button', { name: 'Change style' }).click()
  await expect(page.getByRole('heading', { name: 'Executive' })).toBeVisible()

  await page.getByRole('button', { name: /^Executive Presentation/ }).click()
  await expect(page.getByRole('dialog').locator('iframe')).toBeVisible()
  // What is in view can be printed without a connection.
  await page.context().setOffline(true)
  const [paper] = await Promise.all([
    page.waitForEvent('popup'),
    page.getByRole('dialog').getByRole('button', { name: 'Print' }).click(),
  ])
  await expect(paper.locator('.slide')).toHaveCount(5)
  await expect(paper.locator('img.logo')).toBeVisible()
  expect(await paper.evaluate(() => document.compatMode), 'tables take the colour of their document').toBe('CSS1Compat')
  expect(await sheetsOf(paper)).toBe(5)
})
