import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a template is designed, written beside its page, becomes the default, and invoices wear it', async ({ page }) => {
  test.slow()
  const name = `Summer invoice ${crypto.randomUUID().slice(0, 8)}`
  await signIn(page, 'maya', '/settings/workspace?tab=documents')
  await page.getByRole('button', { name: 'New template' }).click()
  const form = page.getByRole('dialog')
  await form.getByRole('button', { name: 'Invoice', exact: true }).first().click()
  await expect(page.frameLocator('.gjs-frame').locator('[data-field]').first()).toBeVisible()
  await page.getByLabel('Name').fill(name)
  await page.getByRole('button', { name: 'Save', exact: true }).click()
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()

  await page.goto('/settings/workspace?tab=documents')
  await page.getByRole('button', { name: `Actions for ${name}` }).click()
  await page.getByRole('menuitem', { name: 'Edit the HTML' }).click()
  const text = form.getByRole('textbox', { name: 'Content' })
  await text.press('ControlOrMeta+Home')
  await text.pressSequentially('<p>For ')
  await form.getByRole('button', { name: 'Insert Variable' }).click()
  await page.getByRole('menuitem', { name: 'Company name' }).click()
  const paper = page.frameLocator('iframe[title="Document preview"]').last()
  // The customer of the latest invoice, whoever that is.
  await expect(paper.getByText(/^For [A-Z]/)).toBeVisible()
  await form.getByText('Use as default: Invoice').click()
  await form.getByRole('button', { name: 'Save changes' }).click()
  await expect(page.getByText('Template created and set as the default invoice template')).toBeVisible()

  await page.goto('/customers/invoices')
  await page.getByRole('link', { name: /^INV-/ }).first().click()
  await expect(paper.getByText(/^For /)).toBeVisible()

  await page.goto('/settings/workspace?tab=documents')
  await page.getByRole('button', { name: `Actions for ${name}` }).click()
  await page.getByRole('menuitem', { name: 'Delete' }).click()
  await expect(page.getByText('“Modern Invoice” takes its place')).toBeVisible()
  await page.getByRole('button', { name: 'Delete', exact: true }).click()
  await expect(page.getByRole('button', { name: `Actions for ${name}` })).toHaveCount(0)
})

test('an agreement is brought in, gets its fields once, and each envelope has them', async ({ page }) => {
  await signIn(page, 'maya', '/ops/documents')
  await page.getByRole('button', { name: 'Import' }).click()
  const name = 'Rental of the kiln'
  await page.getByLabel('From this computer').setInputFiles({
    name: `${name}.html`,
    mimeType: 'text/html',
    buffer: Buffer.from('<h1>Rental</h1><p>You rent the kiln for a day.</p><script>document.title = "run"</script>'),
  })
  await expect(page.getByText('You rent the kiln for a day.')).toBeVisible()
  await expect(page).not.toHaveTitle('run')
  await page.getByRole('dialog').getByRole('button', { name: 'Import' }).click()
  await page.getByRole('link', { name }).click()
  await page.getByRole('button', { name: 'Signature' }).click()
  await page.getByText('You rent the kiln for a day.').click()
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: 'Done' }).click()
  await page.getByRole('row').filter({ hasText: name }).getByRole('button', { name: 'Use' }).click()
  await expect(page).toHaveURL(/envelope-editor\?id=/)
  await expect(page.getByRole('button', { name: 'Signature, Signer' })).toBeVisible()
})
