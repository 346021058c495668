import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a mail is written beside a contact, goes along to other pages, and stands in the history', async ({ page }) => {
  const subject = `Cobalt ${crypto.randomUUID().slice(0, 8)}`
  await signIn(page, 'maya', '/customers/contacts?q=henrik')
  await page.getByRole('link', { name: 'Henrik Dahl' }).click()
  await page.getByRole('button', { name: 'Write e-mail' }).click()
  const mail = page.getByRole('dialog')
  await mail.getByLabel('Subject').fill(subject)
  await mail.getByRole('textbox', { name: 'Text' }).click()
  await page.keyboard.type('See our shop')
  await page.keyboard.press('Control+Shift+ArrowLeft')
  await mail.getByRole('button', { name: 'Link' }).click()
  const address = page.getByRole('textbox', { name: 'Address' })
  await address.fill('no address')
  await address.press('Enter')
  await expect(mail.getByRole('alert')).toHaveText('Please enter a valid URL')
  await address.fill('halden.example')
  await address.press('Enter')
  await expect(mail.getByRole('link', { name: 'shop' })).toHaveAttribute('href', 'https://halden.example')
  await expect(mail.getByRole('region', { name: 'Signature' })).toContainText('Maya Okafor')

  await mail.getByRole('button', { name: 'Close' }).click()
  await page.getByRole('button', { name: 'Open', exact: true }).click()
  await mail.getByRole('button', { name: 'Fold' }).click()
  await page.getByRole('link', { name: 'Companies' }).click()
  await page.getByRole('heading', { name: 'Companies' }).waitFor()
  await mail.getByRole('button', { name: 'Open email' }).click()
  await mail.getByRole('textbox', { name: 'Text' }).press('Control+Enter')
  await expect(mail).toBeHidden()
  await page.goBack()
  await expect(page.getByText(`wrote to Henrik Dahl: ${subject}`)).toBeVisible()
})
