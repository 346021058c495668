/*
 * Drives a brand portal from both sides: a signed-in member edits it in one browser context, and a
 * visitor looks at the result in another that shares no cookies with the first. In the first test
 * the two pages take turns, so a change is checked both before and after it is published. The
 * second test takes an invitation from the mailbox and follows it until a template opens in the
 * editor.
 */
import { expect, test } from '@playwright/test'
import { mailedLink } from './outbox'
import { newOwner } from './people'
import { signIn } from './signIn'

test('a portal is built, published and changed, and visitors read what was published last', async ({
  page,
  browser,
}) => {
  // The random part keeps the address free on repeated runs. The name holds a single space, and
  // the visitor's address below relies on that: replace swaps just the first one, so "Press
  // 1a2b3c4d" becomes "press-1a2b3c4d".
  const name = `Press ${crypto.randomUUID().slice(0, 8)}`
  await signIn(page, 'maya', '/brand/portals/list')
  await page.getByRole('button', { name: 'New Portal' }).click()
  await page.getByLabel('Address').fill('press-kit')
  await expect(page.getByText('This address is taken')).toBeVisible()
  await page.getByLabel('Address').fill(name)
  await page.getByLabel('Name', { exact: true }).fill(name)
  await expect(page.getByText(/is free$/)).toBeVisible()
  await page.getByRole('button', { name: 'Create portal' }).click()

  await page.getByRole('button', { name: 'Choose content' }).click()
  const picker = page.getByRole('dialog', { name: 'Choose content' })
  await picker.getByRole('button', { name: 'Glazes' }).click()
  await picker.getByRole('button', { name: 'Blue glazes' }).click()
  await picker.getByRole('button', { name: 'Choose', exact: true }).click()
  await expect(page.getByText('Visitors see 1', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: 'Publish', exact: true }).click()
  await expect(page.getByText('Portal published')).toBeVisible()

  const visitor = await (await browser.newContext()).newPage()
  await visitor.goto(`/p/portal/${name.toLowerCase().replace(' ', '-')}`)
  // Listening starts before the press, since a download that began earlier than the wait would be
  // missed.
  const download = visitor.waitForEvent('download')
  await visitor.getByRole('button', { name: 'Download Blue glazes' }).click()
  expect((await download).suggestedFilename()).toBe('Blue glazes.svg')

  await page.getByLabel('Heading (optional)').fill('Our blues')
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await visitor.reload()
  // The new heading is stored but not yet published, so the visitor still gets the old one.
  await expect(visitor.getByRole('heading', { name: 'Asset gallery' })).toBeVisible()
  const publish = page.getByRole('button', { name: 'Publish changes' })
  await publish.click()
  await expect(publish).toBeDisabled()
  // A disabled button may still be at work. Once aria-busy is gone too, the visitor can reload and
  // expect the new state.
  await expect(publish).not.toHaveAttribute('aria-busy')
  await visitor.reload()
  await expect(visitor.getByRole('heading', { name: 'Our blues' })).toBeVisible()

  await page.getByRole('button', { name, exact: true }).click()
  await page.getByRole('menuitem', { name: 'Take offline' }).click()
  await expect(page.getByText('Portal unpublished')).toBeVisible()
  await visitor.reload()
  await expect(visitor.getByText('This page is not online at the moment.')).toBeVisible()
})

test('a partner from another company begins a design with a template of a portal', async ({
  page,
  browser,
  request,
}) => {
  const partner = `${crypto.randomUUID()}@partner.example`
  await signIn(page, 'maya', '/brand/portals/list')
  await page.getByRole('link', { name: 'Press kit' }).click()
  await page.getByRole('button', { name: 'People', exact: true }).click()
  await page.getByLabel('Invite people').fill(partner)
  await page.getByRole('button', { name: 'Send invitations' }).click()
  await expect(page.getByText(partner)).toBeVisible()

  // The guest signs in with an address other than the invited one, so it is the mailed link that
  // leads this account to the portal.
  const { email } = await newOwner(request, `Berg ${crypto.randomUUID().slice(0, 8)}`)
  const visitor = await (await browser.newContext()).newPage()
  await signIn(visitor, email)
  await visitor.goto(await mailedLink(request, partner))
  await visitor.getByRole('button', { name: 'Business card', exact: true }).click()
  const opened = visitor.waitForEvent('popup')
  await visitor.getByRole('button', { name: 'Use template' }).click()
  const editor = await opened
  await editor.waitForURL(/\/create\/editor\?design=/)
  await expect(editor.locator('[data-element-id]').filter({ hasText: 'Your name' }).first()).toBeVisible()
})
