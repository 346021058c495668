import { readFile } from 'node:fs/promises'
import { expect, test } from '@playwright/test'
import { createPdf } from '~/packages/core/pdf/createPdf'
import { sentTo } from './outbox'
import { newOwner } from './people'
import { signIn } from './signIn'

test('a file gets its fields, goes to the signers one after the other, and is recalled', async ({ page }) => {
  const paper = await createPdf({
    title: 'Supply',
    readFile: async (path) => new Uint8Array(await readFile(`app/public${path}`)),
  })
  await paper.text('Supply agreement for autumn', 20, 30)
  const buffer = Buffer.from(await paper.save())

  const { email, client, workspace_id } = await newOwner(page.request, 'Kiln of supplies')
  const contacts = ['Ingrid Solberg', 'Henrik Dahl'].map((name) => {
    const [first_name, last_name] = name.split(' ')
    return { workspace_id, first_name, last_name, email: `${crypto.randomUUID()}@nordhem.example` }
  })
  await client.from('hub_contacts').insert(contacts).throwOnError()
  await signIn(page, email)
  await page.getByRole('button', { name: 'Create new' }).click()
  await page.getByRole('menuitem', { name: 'Envelope' }).click()
  const file = { name: 'Autumn supply.pdf', mimeType: 'application/pdf', buffer }
  await page.getByRole('dialog').locator('input[type=file]').setInputFiles(file)
  for (const name of ['Ingrid Solberg', 'Henrik Dahl']) {
    await page.getByRole('button', { name: 'Add recipient' }).click()
    await page.getByRole('searchbox', { name: 'Search contacts' }).fill(name.split(' ')[0]!)
    await page.getByRole('dialog').getByRole('button', { name }).click()
  }
  await page.getByRole('combobox', { name: 'Step of Henrik Dahl' }).click()
  await page.getByRole('option', { name: 'Step 2' }).click()
  await page.getByRole('button', { name: 'Fields', exact: true }).click()
  const sheet = page.locator('[data-page="0"]')
  const place = async (signer: string, y: number) => {
    await page.getByRole('combobox', { name: 'Fields for' }).click()
    await page.getByRole('option', { name: signer }).click()
    await page.getByRole('button', { name: 'Signature', exact: true }).click()
    await sheet.click({ position: { x: 300, y } })
  }
  const send = page.getByRole('button', { name: 'Send', exact: true })
  await place('Ingrid Solberg', 200)
  await send.click()
  await expect(page.getByText('Please add at least one field for: Henrik Dahl')).toBeVisible()
  await place('Henrik Dahl', 300)
  await send.click()
  await page.getByRole('dialog').getByRole('button', { name: 'Send', exact: true }).click()
  await expect(page.getByText('Has the email')).toHaveCount(1)
  await expect(page.getByText('Not asked yet')).toHaveCount(1)
  const mails = await Promise.all(contacts.map((contact) => sentTo(page.request, contact.email)))
  expect(mails.map((one) => one.length)).toEqual([1, 0])

  await page.getByRole('main').getByRole('button', { name: 'More' }).click()
  await page.getByRole('menuitem', { name: 'Recall' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Recall' }).click()
  await page.getByRole('link', { name: 'Go to the list' }).click()
  await expect(page.getByRole('row', { name: /Autumn supply/ })).toContainText('Recalled')
})

test('somebody without an account signs on a phone, and the sender has the papers at once', async ({
  page,
  browser,
}) => {
  await signIn(page, 'maya', '/ops/autosign/envelopes')
  await page.getByRole('link', { name: 'Studio rules' }).click()
  await page.getByRole('button', { name: 'Remind', exact: true }).click()
  await expect(page.getByText('Reminder sent to Ida Solheim')).toBeVisible()
  const [mail] = await sentTo(page.request, 'ida@halden.example')

  const phone = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })
  const signer = await phone.newPage()
  await signer.goto(mail!.link!.href)
  const finish = signer.getByRole('button', { name: 'Finish' })
  await finish.click()
  await expect(signer.getByText('Please complete all required fields (1 remaining)')).toBeVisible()
  await expect(signer.getByRole('button', { name: 'Date: filled in' })).toBeVisible()
  const signature = signer.getByRole('button', { name: 'Signature' })
  await signature.click()
  await signer.getByRole('tab', { name: 'Type' }).click()
  await signer.getByRole('button', { name: 'Place signature' }).click()
  await expect(signature).toHaveAccessibleName('Signature: filled in')
  // Phones load the page anew when somebody comes back to it.
  await signer.reload()
  await expect(signature).toHaveAccessibleName('Signature: filled in')
  await signature.click()
  await signer.getByRole('tab', { name: 'Type' }).click()
  // Below it stands "Finish", on which a second tap must not fall.
  await signer.getByRole('button', { name: 'Place signature' }).dblclick()
  await expect(signer.getByText('2 of 2', { exact: true })).toBeVisible()
  await finish.click()
  await expect(signer.getByRole('heading', { name: 'All have signed' })).toBeVisible()
  await Promise.all([
    phone.waitForEvent('response', (answer) => /signed\.pdf/.test(answer.url()) && answer.ok()),
    signer.getByRole('button', { name: 'Open your copy' }).click(),
  ])
  await phone.close()

  await expect(page.getByRole('heading', { name: 'Finished documents' })).toBeVisible()
  const [file] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Download Certificate' }).click(),
  ])
  expect(file.suggestedFilename()).toBe('Studio rules-certificate.pdf')
})
