/*
 * Tests that follow quotes and invoices from the form to the customer and back into the books. Two
 * of them make a new company with a customer, whose random address later leads to the right mail,
 * while the quote QT-00038 is there beforehand. The customer opens the mailed link in a context of
 * their own, without the seller's session. The seller's page stays open meanwhile and has to show
 * what the customer did.
 */
import { expect, test } from '@playwright/test'
import { mailedLink } from './outbox'
import { newOwner } from './people'
import { signIn } from './signIn'
import { openOffer, signOffer } from './signOffer'

test('an invoice is written beside its page, read by the customer, and paid into the ledger', async ({
  page,
  browser,
}) => {
  const seller = `Kiln ${crypto.randomUUID().slice(0, 8)}`
  // The seller's name is random and is looked for again in the preview of the link.
  const { email, client, workspace_id } = await newOwner(page.request, seller)
  const company = { id: crypto.randomUUID(), workspace_id, name: 'Nordhem Living' }
  await client.from('hub_companies').insert(company).throwOnError()
  const address = `${crypto.randomUUID()}@nordhem.example`
  const contact = { workspace_id, company_id: company.id, first_name: 'Ingrid', last_name: 'Solberg', email: address }
  await client.from('hub_contacts').insert(contact).throwOnError()
  await signIn(page, email, '/settings/offline')
  await page.getByRole('button', { name: 'Create new' }).click()
  await page.getByRole('menuitem', { name: 'Invoice' }).click()
  const customer = page.getByRole('combobox', { name: 'Customer' })
  await customer.fill('Nordhem')
  await page.getByRole('option', { name: 'Nordhem Living' }).click()
  await page.getByRole('combobox', { name: 'Contact' }).click()
  await page.getByRole('option', { name: 'Ingrid Solberg' }).click()
  await page.getByLabel('Description').fill('Tasting plate, 24 cm')
  await page.getByLabel('Quantity').fill('12')
  await page.getByLabel('Unit price').fill('41')
  await page.getByRole('spinbutton', { name: 'Discount' }).fill('10')
  const paper = page.frameLocator('iframe[title="Document preview"]')
  // 12 × 41 is 492, and 10% off takes away 49.20, which leaves 442.80. The preview must show it
  // before anything is sent.
  await expect(paper.locator('.amount-due-value')).toHaveText('$442.80')
  await page.getByRole('button', { name: 'Send invoice' }).click()
  const mail = page.getByRole('dialog', { name: /^Send INV-/ })
  await expect(mail.getByRole('button', { name: 'Remove Ingrid Solberg' })).toBeVisible()
  await mail.getByRole('button', { name: 'Send', exact: true }).click()
  await expect(page.getByText(`Invoice sent to ${address}`)).toBeVisible()
  await expect(page.getByRole('heading', { level: 1 })).toHaveText(/INV-\d{5}/)
  // The number is given by the app, so it is read from the heading. It then finds the mail, the
  // customer's page and the ledger entry.
  const number = await page.getByRole('heading', { level: 1 }).innerText()

  const link = await mailedLink(page.request, address, number)
  // A chat to which somebody hands it on shows whose it is.
  const card = await page.request.get(link, { headers: { 'user-agent': 'WhatsApp/2.24' } })
  // The request names a chat app as its user agent, and the title in the answer has to be the
  // seller's name.
  expect(await card.text()).toContain(`<meta property="og:title" content="${seller}" />`)
  const customerPage = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage()
  await customerPage.goto(link)
  await expect(customerPage.getByRole('heading', { name: `Invoice ${number}` })).toBeVisible()
  await expect(customerPage.getByText('$442.80').first()).toBeVisible()
  // The seller's page was not reloaded, so the customer's visit has to show up there by itself.
  await expect(page.getByText('Viewed', { exact: true })).toBeVisible()
  await customerPage.close()

  await page.getByRole('button', { name: 'Mark as paid' }).click()
  // The dialog's button has the same name as the one that opened it, so the search is limited to
  // the dialog.
  await page.getByRole('dialog').getByRole('button', { name: 'Mark as paid' }).click()
  await page.getByRole('link', { name: 'Entry', exact: true }).click()
  // The entry must name both the invoice and the customer, and carry the same 442.80 that the
  // customer was asked for.
  await expect(page.getByText(`${number}, Nordhem Living`).first()).toBeVisible()
  await expect(page.getByText('442.80').first()).toBeVisible()
})

test('an accepted quote brings a draft, which is credited once it is sent', async ({ page }) => {
  await signIn(page, 'maya', '/ops/finance/quotes')
  await page.getByRole('link', { name: 'QT-00038' }).click()
  await page.getByRole('button', { name: 'More' }).last().click()
  await page.getByRole('menuitem', { name: 'Accept' }).click()
  await expect(page.getByText(/Draft invoice INV-\d{5} created automatically\./)).toBeVisible()
  // Accepting has already made the draft, and Convert leads to the button that opens an invoice.
  await page.getByRole('button', { name: 'Convert' }).click()
  await page.getByRole('button', { name: /^Open INV-/ }).click()
  await expect(page.getByRole('heading', { name: /^INV-/, level: 1 })).toBeVisible()
  await page.getByRole('button', { name: 'More' }).last().click()
  await page.getByRole('menuitem', { name: 'Approve' }).click()
  // This button shows that the approval went through, and only then is the credit begun.
  await expect(page.getByRole('button', { name: 'Mark as paid' })).toBeVisible()
  await page.getByRole('button', { name: 'More' }).last().click()
  await page.getByRole('menuitem', { name: 'Credit' }).click()
  await page.getByRole('radio', { name: 'An amount' }).click()
  await page.getByRole('spinbutton', { name: /^Amount/ }).fill('80')
  await page.getByRole('button', { name: 'Create credit note' }).click()
  // Creating the credit note doesn't yet set it against the invoice, which takes this second step.
  await page.getByRole('button', { name: 'Apply credit' }).click()
  await expect(page.getByText('€1,000.00').first()).toBeVisible()
})

test('a quote is written once in a deal, and signed by its customer, which wins the deal and bills it', async ({
  page,
  browser,
}) => {
  const { email, client, workspace_id } = await newOwner(page.request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const company = {
    id: crypto.randomUUID(),
    workspace_id,
    name: 'Nordhem Living',
    payment_terms: 'Payment within 7 days',
  }
  await client.from('hub_companies').insert(company).throwOnError()
  const address = `${crypto.randomUUID()}@nordhem.example`
  const contact = {
    id: crypto.randomUUID(),
    workspace_id,
    company_id: company.id,
    first_name: 'Ingrid',
    email: address,
  }
  await client.from('hub_contacts').insert(contact).throwOnError()
  // Not the company that sends papers otherwise.
  await client.rpc('primary_company', { workspace: workspace_id }).throwOnError()
  // The deal names this entity and the primary one exists beside it, so an invoice that fell back
  // to the primary one would fail the last check.
  const entity_id = crypto.randomUUID()
  const seller = { id: entity_id, workspace_id, entity_name: 'Kiln Export', currency: 'USD' }
  await client.from('equity_entities').insert(seller).throwOnError()
  // The deal begins at 500 and the quote comes to 900, so a value of 900 at the end can only stem
  // from the quote.
  const deal = {
    id: crypto.randomUUID(),
    workspace_id,
    entity_id,
    company_id: company.id,
    contact_id: contact.id,
    name: 'Plates',
    value: 500,
    currency: 'USD',
  }
  await client.from('hub_deals').insert(deal).throwOnError()
  await signIn(page, email, `/customers/deals/${deal.id}`)
  await page.getByRole('button', { name: 'New Quote' }).click()
  // Customer and deal were not typed in: the form has to take them over from the deal it was
  // opened from.
  await expect(page.getByRole('combobox', { name: 'Customer' })).toHaveValue('Nordhem Living')
  await expect(page.getByRole('combobox', { name: 'Deal' })).toHaveText('Plates')
  await page.getByLabel('Description').fill('Plates')
  await page.getByLabel('Unit price').fill('900')
  await page.getByRole('button', { name: 'Create quote' }).click()
  await page.getByRole('button', { name: 'Send to customer' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Send', exact: true }).click()
  await expect(page.getByText('Quote sent!')).toBeVisible()

  const phone = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage()
  await openOffer(phone, address, 'QT-')
  await signOffer(phone, 'Ingrid Solberg')
  await phone.context().close()

  await expect(page.getByText('Signed by Ingrid Solberg')).toBeVisible()
  await page.getByRole('link', { name: 'Plates' }).click()
  await expect(page.getByRole('region', { name: 'Quotes' }).getByText('Accepted')).toBeVisible()
  // No filter is set, so the owner's client must see exactly one deal, won and raised from 500 to
  // 900.
  const { data: deals } = await client.from('hub_deals').select('is_won, value').throwOnError()
  expect(deals).toEqual([{ is_won: true, value: 900 }])
  const { data: invoices } = await client.from('invoices').select('subtotal, entity_id').throwOnError()
  // Nobody asked for an invoice in this test. The signature alone has to bring exactly one, for
  // the amount of the quote and from the deal's entity.
  expect(invoices).toEqual([{ subtotal: 900, entity_id }])
})
