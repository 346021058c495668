import { expect, test } from '@playwright/test'
import { sampleId } from '~/backend/server/samples/sample'
import { signIn } from './signIn'

test('a signed document fills a contract', async ({ page }) => {
  const name = `Terrace agreement ${crypto.randomUUID().slice(0, 8)}`
  await signIn(page, 'jonas', `/customers/companies/${sampleId('Nordhem Living')}?tab=contracts`)
  await page.getByRole('button', { name: 'New Contract' }).click()
  const dialog = page.getByRole('dialog', { name: 'New Contract' })
  const text = `${name}\nValid from 2027-05-14\nEnds on 2028-05-13\nAnnual value: EUR 12,000.00\nPayment: 14 days net`
  const file = { name: 'Signed.txt', mimeType: 'text/plain', buffer: Buffer.from(text) }
  await dialog.locator('input[type=file]').setInputFiles(file)
  await dialog.getByLabel('Payment terms: 14 days net').uncheck()
  await dialog.getByRole('button', { name: 'Apply to the form' }).click()
  await expect(dialog.getByLabel('Name', { exact: true })).toHaveValue(name)
  await expect(dialog.getByLabel('Payment terms', { exact: true })).toHaveValue('')
  await dialog.getByRole('button', { name: 'Create contract' }).click()
  await expect(dialog).toBeHidden()
  await expect(page.getByRole('listitem').filter({ hasText: name })).toContainText('€12,000')
})
