/*
 * Takes a proposal from a deal to a signed invoice, and a template from its design to a proposal
 * that uses it. The first test prepares company, contact, deal and product through the client,
 * then lets the owner's page and the customer's phone take turns, with the owner's list showing
 * each step the customer takes. The second test works in the template editor, publishes the result
 * and looks for the changed words in the preview of a new proposal.
 */
import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'
import { openOffer, signOffer } from './signOffer'

test('a proposal is drafted from its deal, read on a phone, and signed by the customer', async ({ page, browser }) => {
  const { email, client, workspace_id } = await newOwner(page.request, 'Kiln of proposals')
  // A fresh address for each run means the mail found for it belongs to this proposal.
  const address = `${crypto.randomUUID()}@nordhem.example`
  const company = { id: crypto.randomUUID(), workspace_id, name: 'Nordhem Living' }
  const contact = {
    id: crypto.randomUUID(),
    workspace_id,
    company_id: company.id,
    first_name: 'Ingrid',
    email: address,
  }
  // The ids are made here and not by the database, so the rows can point to one another. They are
  // stored in that order too: the company first, then the contact, then the deal that names both.
  const deal = { id: crypto.randomUUID(), workspace_id, company_id: company.id, name: 'Retail launch' }
  await client.from('hub_companies').insert(company).throwOnError()
  await client.from('hub_contacts').insert(contact).throwOnError()
  // The draft is made from this sentence: 100 cups at the price of 16 stored below give the
  // $1,600.00 by which the proposal is found later.
  const wish = { contact_id: contact.id, description: 'They want 100 espresso cups.' }
  await client
    .from('hub_deals')
    .insert({ ...deal, ...wish })
    .throwOnError()
  await client.from('products').insert({ workspace_id, name: 'Espresso cup', price: 16 }).throwOnError()
  await signIn(page, email, `/customers/deals/${deal.id}`)
  await page.getByRole('button', { name: 'Send proposal' }).click()
  await page.getByRole('button', { name: 'Auto-draft from deal' }).click()
  await expect(page.getByText(/^These products are named in the notes of this deal/)).toBeVisible()
  await page.getByText('Attach the general terms').click()
  await page.getByRole('button', { name: 'Send', exact: true }).click()
  await page.getByRole('tab', { name: /^Proposals/ }).click()
  const row = page.getByRole('listitem').filter({ hasText: '$1,600.00' }).first()
  await expect(row).toContainText('Sent')

  // The customer gets a separate context in the size of a phone, without the owner's session.
  const phone = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage()
  await openOffer(phone, address, 'Retail launch')
  // The owner's page is not reloaded by the test, so the new state has to reach the open list by
  // itself.
  await expect(row).toContainText('Opened')
  await signOffer(phone, 'Ingrid Solberg')
  await phone.context().close()

  await row.getByRole('link').click()
  // The contact was stored with a first name alone, so the full name shown here can only be the
  // one given at signing.
  await expect(page.getByText('Signed by Ingrid Solberg')).toBeVisible()
  await expect(page.getByText(`${address}, confirmed`)).toBeVisible()

  // Made with the signature.
  await page.getByRole('link', { name: /^INV-/ }).click()
  await expect(page.getByRole('heading', { name: /^INV-/ })).toBeVisible()
  await expect(page.getByRole('complementary').getByText('$1,600.00')).toBeVisible()
})

test('a template of a set is designed, published, and begins a proposal', async ({ page }) => {
  await signIn(page, 'maya', '/customers/templates?tab=sets')
  await page.getByRole('button', { name: 'Add Editorial to the templates' }).click()
  // The same locator serves again after the return from the editor, since it is looked up at each
  // use.
  const menu = page.getByRole('button', { name: 'Actions for Editorial Proposal' })
  await menu.click()
  await page.getByRole('menuitem', { name: 'Edit', exact: true }).click()
  const save = page.getByRole('button', { name: 'Save', exact: true })
  // The page shows before it can be changed.
  await expect(save).toBeEnabled()
  // The template is edited inside the frame of GrapesJS, so its texts have to be searched for
  // there and not in the page around it.
  const sheet = page.frameLocator('.gjs-frame')
  // The words of an invoice stand in place of the fields.
  await expect(sheet.locator('.items')).toContainText(/€|\$/)
  // A double press opens the text for editing. Selecting everything first makes the typed words
  // replace the old ones instead of joining them.
  await sheet.getByText('Scope & investment').dblclick()
  await page.keyboard.press('ControlOrMeta+a')
  await page.keyboard.type('What you get')
  await save.click()
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.getByRole('link', { name: 'Go to the templates' }).click()
  await menu.click()
  await page.getByRole('menuitem', { name: 'Publish' }).click()
  await expect(page.getByText('Template published')).toBeVisible()

  await page.getByRole('link', { name: 'Go to the proposals' }).click()
  await page.getByRole('button', { name: 'New Proposal' }).click()
  await page.getByLabel('Title').fill('Winter tableware')
  await page.getByRole('combobox', { name: 'Template' }).click()
  // "Editorial Quote" belongs to the same set but was not published here, and it is not offered
  // for a proposal.
  await expect(page.getByRole('option', { name: 'Editorial Quote' })).toHaveCount(0)
  await page.getByRole('option', { name: 'Editorial Proposal' }).click()
  await page.getByRole('button', { name: 'Create proposal' }).click()
  await page.getByRole('combobox', { name: 'Add from the catalog' }).click()
  await page.getByRole('option', { name: 'Espresso cup' }).click()
  const paper = page.frameLocator('iframe[title="Document preview"]')
  // The words typed in the editor appear in the proposal, which shows that the published template
  // is the changed one.
  await expect(paper.getByText('What you get')).toBeVisible()
  await expect(paper.locator('.items')).toContainText('Espresso cup')
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
})
