import { expect, test } from '@playwright/test'
import { mailedLink } from './outbox'
import { newPerson, password } from './people'
import { signIn } from './signIn'

// Four people and several mails take part.
test.describe.configure({ timeout: 150_000 })
test.use({ timezoneId: 'Europe/Oslo' })

test('a company begins from nothing, sends an invoice, writes to a colleague, and has a page for all', async ({
  page,
  request,
  browser,
}) => {
  const { email, client } = await newPerson(request, 'Hanna Vik')
  await page.goto('/auth/login')
  await page.getByLabel('Email address').fill(email)
  await page.getByLabel('Password', { exact: true }).fill(password)
  await page.keyboard.press('Enter')
  const name = `Fjord Bakery ${crypto.randomUUID().slice(0, 8)}`
  await page.getByLabel('Workspace name').fill(name)
  await page.getByRole('combobox', { name: 'Country' }).fill('Norw')
  await page.getByRole('option', { name: 'Norway' }).click()
  await page.getByRole('button', { name: 'Continue' }).click()
  await page.getByText('Company details').click()
  await page.getByLabel('Industry').fill('Bakery')
  await page.getByLabel('Address', { exact: true }).fill('Strandgata 9')
  await page.getByRole('button', { name: 'Draw a simple logo' }).click()
  await page.getByLabel('Mark 2').check({ force: true })
  await page.getByRole('button', { name: 'Continue' }).click()
  await page.getByRole('button', { name: 'Create workspace' }).click()
  await page.waitForURL('/home')
  // Mails and papers show no drawings.
  const { data: workspace } = await client.from('workspaces').select('logo_url').single().throwOnError()
  expect(workspace.logo_url).toMatch(/\/logos\/.+\.png$/)
  // Payments, leave and shops go by this clock.
  const clock = async () =>
    (await client.from('profiles').select('timezone').eq('email', email).single()).data?.timezone
  await expect.poll(clock).toBe('Europe/Oslo')

  await page.goto('/intelligence/brain')
  await expect(page.getByRole('button', { name: 'Bakery', exact: true })).toBeVisible()
  await page.goto('/brand/hub')
  await expect(page.getByRole('heading', { name })).toBeVisible()
  await page.goto('/ops/entity')
  await expect(page.getByRole('textbox', { name: 'Street' })).toHaveValue('Strandgata 9')
  await expect(page.getByRole('img', { name: 'Logo' })).toBeVisible()

  await page.getByRole('button', { name: 'Create new' }).click()
  await page.getByRole('menuitem', { name: 'Invoice' }).click()
  await page.getByRole('combobox', { name: 'Customer' }).fill('Havn')
  await page.getByRole('option', { name: /Havn/ }).click()
  const customer = page.getByRole('dialog', { name: 'New Company' })
  const address = `${crypto.randomUUID()}@havn.example`
  await customer.getByLabel('Email').fill(address)
  await customer.getByRole('button', { name: 'Create company' }).click()
  await page.getByLabel('Description').fill('Bread')
  await page.getByLabel('Unit price').fill('40')
  await page.getByRole('button', { name: 'Send invoice' }).click()
  await page
    .getByRole('dialog', { name: /^Send / })
    .getByRole('button', { name: 'Send', exact: true })
    .click()
  await expect(page.getByText(`Invoice sent to ${address}`)).toBeVisible()
  await expect(page.frameLocator('main iframe').getByText('Strandgata 9, Norway')).toBeVisible()

  const colleague = await newPerson(request, 'Bo Lund')
  await page.getByRole('button', { name: 'Create new' }).click()
  await page.getByRole('menuitem', { name: 'Invitation' }).click()
  const invitation = page.getByRole('dialog', { name: 'Invite people' })
  await invitation.getByLabel('Email addresses').fill(colleague.email)
  await invitation.getByRole('button', { name: 'Send' }).click()
  await expect(invitation).toBeHidden()
  const other = await (await browser.newContext()).newPage()
  const { pathname, search } = new URL(await mailedLink(request, colleague.email, name))
  await signIn(other, colleague.email, pathname + search)
  await other.getByRole('button', { name: 'Join' }).click()
  await other.getByRole('button', { name: 'Let’s start' }).click()
  for (const [who, local] of [
    [other, 'bo.lund'],
    [page, 'hanna.vik'],
  ] as const) {
    await who.goto('/intelligence/mail')
    await who.getByRole('button', { name: 'New Mailbox' }).click()
    await expect(who.getByRole('textbox', { name: 'Address' })).toHaveValue(local)
    await who.getByRole('button', { name: 'Create mailbox' }).click()
    await expect(who.getByText(/is ready$/)).toBeVisible()
  }
  await page.keyboard.press('c')
  const mail = page.getByRole('dialog')
  const to = mail.getByRole('combobox', { name: 'To' })
  await to.fill(colleague.email)
  await expect(page.getByRole('option', { name: /Bo Lund.*bo\.lund@/ })).toBeVisible()
  await to.fill('bo')
  await expect(page.getByRole('option', { name: /Bo Lund/ })).toHaveCount(1)
  await page.getByRole('option', { name: /Bo Lund.*bo\.lund@/ }).click()
  await mail.getByRole('textbox', { name: 'Subject' }).fill('Rye')
  await mail.getByRole('textbox', { name: 'Text' }).press('Control+Enter')
  await expect(other.getByRole('link', { name: /Rye/ })).toBeVisible()

  await page.goto('/customers/websites?new')
  const site = page.getByRole('dialog')
  await site.getByLabel('Name').fill(name)
  await expect(site.getByText(/is free/)).toBeVisible()
  await site.getByRole('button', { name: 'Create website' }).click()
  await page.getByRole('button', { name: 'Publish', exact: true }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Publish', exact: true }).click()
  const link = page.getByLabel('Link to the website')
  await expect(link).toHaveValue(/\/sites\/fjord-bakery/)
  const stranger = await (await browser.newContext()).newPage()
  await stranger.goto(await link.inputValue())
  await expect(stranger.getByRole('link', { name }).first()).toBeVisible()
})
