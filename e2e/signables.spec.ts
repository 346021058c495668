import { expect, test } from '@playwright/test'
import { mailedLink } from './outbox'
import { newOwner } from './people'
import { signIn } from './signIn'

test('a page of the wiki is made signable, sent, and signed on a small phone without an account', async ({
  page,
  browser,
}) => {
  const { client, email: owner, workspace_id } = await newOwner(page.request, 'Kiln of rules')
  const page_id = crypto.randomUUID()
  await client
    .from('pages')
    .insert({ id: page_id, title: 'Kiln safety', status: 'published', workspace_id })
    .throwOnError()
  const text = 'I, {{client_name}}, bring my own {{tool}} and stay with my guide.'
  await client
    .from('blocks')
    .insert({ page_id, workspace_id, block_type: 'paragraph', sort_order: 1, content: { text } })
    .throwOnError()

  await signIn(page, owner, `/knowledge/${page_id}`)
  await page.getByRole('button', { name: 'This page', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Make signable' }).click()
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByRole('group', { name: 'Signature Block' })).toBeVisible()
  const name = dialog.getByLabel('Name').first()
  await name.fill('')
  await dialog.getByRole('button', { name: 'Create template' }).click()
  await expect(dialog.getByText('Please enter a template name')).toBeVisible()
  await name.fill('Rules of the kiln')
  await dialog.getByRole('group', { name: 'tool' }).getByRole('checkbox', { name: 'Required' }).check()
  await dialog.getByRole('button', { name: 'Create template' }).click()
  await expect(page.getByRole('article')).toContainText('I, client name, bring my own tool')

  const email = `nora-${Date.now()}@visitor.example`
  await page.getByRole('button', { name: 'Send', exact: true }).click()
  await dialog.getByRole('textbox', { name: 'Name', exact: true }).fill('Nora Vik')
  await dialog.getByLabel('Email address').fill(email)
  await dialog.getByRole('button', { name: 'Look at it' }).click()
  await expect(dialog).toContainText('I, Nora Vik, bring my own tool')
  await dialog.getByRole('button', { name: 'Send', exact: true }).click()
  await expect(dialog).toBeHidden()

  const phone = await browser.newContext({ viewport: { width: 320, height: 640 }, hasTouch: true, isMobile: true })
  const visitor = await phone.newPage()
  await visitor.goto(await mailedLink(page.request, email))
  await expect(visitor.getByRole('article')).toContainText('I, Nora Vik, bring my own tool')
  await visitor.getByRole('button', { name: 'Sign', exact: true }).click()
  await visitor.getByRole('textbox', { name: 'tool' }).fill('Tongs')
  await visitor.getByRole('button', { name: 'Done' }).click()
  await visitor.getByRole('tab', { name: 'Type' }).click()
  await visitor.getByRole('button', { name: 'Place signature' }).click()
  await visitor.getByRole('button', { name: 'Sign and send' }).click()
  await expect(visitor.getByRole('heading', { name: 'You have signed' })).toBeVisible()
  await phone.close()

  await page.goto('/intelligence/wiki/signing')
  await page.getByRole('link', { name: 'Nora Vik' }).click()
  await expect(page.getByRole('article')).toContainText('bring my own Tongs')
  const [file] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Download' }).click(),
  ])
  expect(file.suggestedFilename()).toBe('Rules of the kiln - Nora Vik.pdf')
})
