import { expect, test } from '@playwright/test'
import { sentTo } from './outbox'
import { signIn } from './signIn'

test('a mail to many is written, sent once, and left by a reader', async ({ page, browser }) => {
  await signIn(page, 'priya', '/marketing/campaigns/new')
  await page.getByRole('button', { name: 'Choose people' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('searchbox').fill('linnea ek')
  await dialog.getByRole('checkbox', { name: /^Linnea Ek/ }).check()
  await dialog.getByRole('searchbox').fill('tone solvang')
  await dialog.getByRole('checkbox', { name: /^Tone Solvang/ }).check()
  await dialog.getByRole('button', { name: 'Choose 2 people' }).click()
  await page.getByLabel('Subject').fill('Cups for {first_name}')
  await page.getByRole('textbox', { name: 'Message' }).fill('Hello {first_name}, a < b')
  await page.getByRole('button', { name: 'Send…' }).click()
  await page.getByRole('button', { name: 'Send to 2 people' }).dblclick()
  await expect(page.getByText('2 recipients queued.')).toBeVisible()
  await expect(page.getByRole('main').getByText('Sent', { exact: true })).toBeVisible()

  const phone = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage()
  const [mail] = await sentTo(page.request, 'linnea@linnea.example')
  expect(mail?.text).toContain('Hello Linnea, a < b')
  await phone.goto(/http\S+preferences\/[\w-]+/.exec(mail?.text ?? '')?.[0] ?? '')
  await phone.getByRole('button', { name: 'Unsubscribe from everything' }).click()
  await expect(phone.getByText('You will get no more email from Halden Ceramics')).toBeVisible()

  await page.getByRole('button', { name: 'More', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Duplicate' }).click()
  await page.getByRole('button', { name: 'Send…' }).click()
  await expect(page.getByRole('button', { name: 'Send to 1 person' })).toBeVisible()
  await expect(page.getByRole('dialog').getByText('Linnea Ek').first()).toBeVisible()
  await phone.getByRole('button', { name: 'Get email again' }).click()
  await expect(phone.getByText('What would you like to get')).toBeVisible()
  await phone.context().close()
})
