import { expect, test } from '@playwright/test'
import { sentTo } from './outbox'
import { signIn } from './signIn'

test('a document is published, signed by a visitor on a phone, and corrected for those who come later', async ({
  page,
  browser,
}) => {
  await signIn(page, 'maya', '/ops/autosign/links?new')
  const dialog = page.getByRole('dialog')
  await dialog.getByText('Template', { exact: true }).click()
  await dialog.getByRole('combobox', { name: 'Template' }).click()
  await page.getByRole('option', { name: 'Use of photos' }).click()
  await dialog.getByRole('button', { name: 'Continue' }).click()
  const text = page.getByRole('textbox', { name: 'Text of the document' })
  await expect(text).toContainText('The studio may show these photos')
  await page.getByRole('button', { name: 'Publish', exact: true }).click()
  const address = page.getByRole('textbox', { name: 'Link for visitors' })
  await expect(address).toHaveValue(/\/p\/agreement\/[\da-f]{8}-[\da-f]{3}$/)

  const email = `nora-${Date.now()}@visitor.example`
  const phone = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })
  const visitor = await phone.newPage()
  await visitor.goto(await address.inputValue())
  await visitor.getByLabel('Your name').fill('Nora Vik')
  await visitor.getByLabel('Email address').fill(email)
  await visitor.reload()
  await expect(visitor.getByLabel('Your name')).toHaveValue('Nora Vik')
  const goOn = visitor.getByRole('button', { name: 'Continue' })
  await goOn.click()
  await expect(visitor.getByText('Tick this box to go on')).toBeVisible()
  await visitor.locator('label', { hasText: 'I agree to sign' }).click()
  await goOn.click()
  const code = visitor.getByLabel('Code from the email')
  await expect(code).toBeVisible()
  const [mail] = await sentTo(page.request, email)
  await code.fill(mail!.code === '000000' ? '111111' : '000000')
  await expect(visitor.getByText('Invalid verification code')).toBeVisible()
  // Phones load the page anew when somebody comes back from their mail.
  await visitor.reload()
  await code.fill(mail!.code!)
  const signature = visitor.getByRole('button', { name: 'Signature' })
  await expect(signature).toBeVisible()

  // Meanwhile a sentence is corrected. Who has the document before them signs what stood there.
  await page.getByRole('main').getByRole('button', { name: 'More', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Edit' }).click()
  await text.getByText('The studio may show').click()
  await page.keyboard.press('End')
  await page.keyboard.type(' For two years.')
  await page.getByRole('button', { name: 'Publish', exact: true }).click()
  await expect(page.getByRole('link', { name: 'Nora Vik' })).toBeVisible()

  await signature.click()
  await visitor.getByRole('tab', { name: 'Type' }).click()
  await visitor.getByRole('button', { name: 'Place signature' }).click()
  await expect(visitor.getByText('2 of 2', { exact: true })).toBeVisible()
  await visitor.getByRole('button', { name: 'Finish' }).click()
  await expect(visitor.getByRole('heading', { name: 'You have signed' })).toBeVisible()
  await expect
    .poll(async () => (await sentTo(page.request, email)).map(({ subject }) => subject))
    .toContain('Your copy of “Use of photos”')

  await page.getByRole('link', { name: 'Nora Vik' }).click()
  const [file] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Document and certificate' }).click(),
  ])
  expect(file.suggestedFilename()).toBe(`Use of photos-${email}-complete.pdf`)

  await page.getByRole('link', { name: 'Use of photos' }).click()
  await page.getByRole('main').getByRole('button', { name: 'More', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Unpublish' }).click()
  await expect(page.getByText('The same link opens again')).toBeVisible()
  const late = await phone.newPage()
  await late.goto(visitor.url())
  await expect(late.getByText('This SignLink is invalid or has expired.')).toBeVisible()
  await phone.close()
})

test('the look and the words of signing are chosen beside a sample, and reach signers', async ({ page, browser }) => {
  await signIn(page, 'maya', '/ops/autosign/settings')
  const sample = page.getByRole('complementary', { name: 'Preview' })
  await page.getByLabel('Welcome').fill('Good to have you here')
  await expect(sample.getByText('Good to have you here')).toBeVisible()
  await page.getByLabel('Subject').first().fill('{{company}} asks you to sign')
  await expect(sample.getByText('asks you to sign', { exact: false }).first()).toBeVisible()
  await page.getByLabel('Remind after days').fill('91')
  await page.getByRole('button', { name: 'Add', exact: true }).click()
  await expect(page.getByText('Enter a number between 1 and 90')).toBeVisible()
  await page.getByRole('button', { name: 'Save changes' }).click()
  await expect(page.getByText('Signing settings saved')).toBeVisible()
  const visitor = await browser.newPage()
  await visitor.goto('/p/agreement/5c1f9a20-7be')
  await expect(visitor.getByText('Good to have you here')).toBeVisible()
  await visitor.close()
})
