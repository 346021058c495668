/*
 * Follows people into a workspace by three ways: a mailed invitation, a join link that waits for
 * approval, and a design shared with somebody who has no workspace. Each test first inserts the
 * row it needs through the client of maya, then plays the newcomer in the browser. Where a mail is
 * part of the way, mailedLink fetches the link from it.
 */
import { createHash } from 'node:crypto'
import { expect, test } from '@playwright/test'
import { halden, sampleId } from '~/backend/server/samples/sample'
import { member } from '~/tools/testPeople'
import { mailedLink } from './outbox'
import { newPerson, password } from './people'
import { signIn } from './signIn'

// Several people and mails take part: on a busy machine that is more than half a minute.
test.describe.configure({ timeout: 90_000 })

test('an invited person learns who invites them, joins and is welcomed once', async ({ page, request }) => {
  const client = await member('maya')
  // Address and token are random, so that a second run does not meet the invitation the first one
  // has used up.
  const email = `${crypto.randomUUID()}@people.example`
  const token = crypto.randomUUID()
  // The row gets the SHA-256 of the token in hex, while the address below carries the token
  // itself. Both must come from the same value, or the page could not find the invitation.
  const token_hash = createHash('sha256').update(token).digest('hex')
  await client
    .from('workspace_invitations')
    .insert({ workspace_id: halden, email, role: 'editor', token_hash })
    .throwOnError()

  // Somebody else is signed in first, so the page has to notice that the invitation is for another
  // address and offer to change the account.
  await signIn(page, 'oskar')
  await page.goto(`/auth/accept-invite?token=${token}`)
  await expect(page.getByText(`This invitation is for ${email}`)).toBeVisible()
  await page.getByRole('button', { name: 'Use another account' }).click()
  // Signing out and reading the invitation again takes a moment.
  await expect(page.getByText('Maya Okafor invites you')).toBeVisible({ timeout: 15_000 })
  await expect(page.getByText('Your role: Editor')).toBeVisible()
  await page.getByRole('button', { name: 'Email me a sign-in link' }).click()
  await expect(page.getByText('A link is on its way')).toBeVisible()

  // The link is looked for only after the page has said that it is on its way, so the mail has
  // been asked for by then.
  await page.goto(await mailedLink(request, email))
  await page.getByRole('button', { name: 'Sign in' }).click()
  await page.getByLabel('Your name').fill('Lina Dahl')
  await page.getByLabel('New password').fill(password)
  await page.getByLabel('Repeat the password').fill(password)
  await page.keyboard.press('Enter')
  await page.waitForURL('/home')
  const welcome = page.getByRole('dialog', { name: 'Welcome to Halden Ceramics!' })
  await expect(welcome).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(welcome).toBeHidden()
  await page.reload()
  // The button with the name shows that the page is drawn again. Without this wait the next check
  // would pass on a page that is still empty.
  await expect(page.getByRole('button', { name: /Lina Dahl/ })).toBeVisible()
  await expect(welcome).toBeHidden()

  await page.goto(`/auth/accept-invite?token=${token}`)
  await expect(page.getByText('This invitation has already been used')).toBeVisible()
})

test('a request to join waits for an administrator, and the page then goes on', async ({ page, browser, request }) => {
  const client = await member('maya')
  const link = { workspace_id: halden, role: 'viewer', require_approval: true, signup_heading: 'Fire with us' }
  // The code is not among the inserted values, so it is read back from the new row to build the
  // address.
  const { data } = await client.from('workspace_invite_links').insert(link).select('code').single().throwOnError()
  const { email } = await newPerson(request)

  await page.goto(`/join/${data.code}`)
  await expect(page.getByRole('heading', { name: 'Fire with us' })).toBeVisible()
  await page.getByRole('button', { name: 'Sign in to join' }).click()
  await page.getByLabel('Email address').fill(email)
  // A label is otherwise matched by part of its text, and a longer one that contains the word
  // would fit too.
  await page.getByLabel('Password', { exact: true }).fill(password)
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Ask to join' }).click()
  await expect(page.getByRole('heading', { name: 'Request sent' })).toBeVisible()

  // A page opened from the browser has its own cookies, so maya does not push out the newcomer who
  // is signed in on the first page.
  const office = await browser.newPage()
  await signIn(office, 'maya')
  await office.goto('/settings/team?workspace=halden')
  const requests = office.getByRole('region', { name: 'Waiting to join' })
  await requests.getByRole('button', { name: 'Show' }).click()
  await requests.getByRole('listitem').filter({ hasText: email }).getByRole('button', { name: 'Approve' }).click()
  await expect(office.getByText('Request approved — user added.')).toBeVisible()
  const welcome = page.getByRole('dialog', { name: 'Welcome to Halden Ceramics!' })
  // Nobody touches this page after the request was sent: it has to learn of the approval by
  // itself, and gets fifteen seconds for it.
  await expect(welcome).toBeVisible({ timeout: 15_000 })
  expect(await mailedLink(request, email)).toContain('/home?workspace=halden')
  await office.close()
})

test('a guest without a workspace finds what was shared with them', async ({ page, request }) => {
  const client = await member('maya')
  const { email } = await newPerson(request)
  const design_id = sampleId('Spring fair deck')
  const invited = { workspace_id: halden, design_id, role: 'viewer', email }
  await client.from('canvas_design_collaborators').insert(invited).throwOnError()

  // Without a workspace this person stands at the onboarding page, and the shared design must be
  // within reach from there.
  await signIn(page, email, '/auth/onboarding')
  await page.getByRole('link', { name: 'Spring fair deck' }).click()
  // The id may stand anywhere in the address, so the rest of the path is left open.
  await expect(page).toHaveURL(new RegExp(design_id))
  await expect(page.getByRole('application')).toBeVisible()
})
