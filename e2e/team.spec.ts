/*
 * Drives the team settings in a browser: roles and last days, invitations typed in or read from a
 * CSV file, and moving people between groups. The first three tests sign in as the existing
 * account 'maya' and so share what is stored for it, which is why the two that invite somebody
 * make up a random address. The last test makes an owner of its own, writes groups straight to the
 * database and then reads the counts that the page shows. Mail is read through the outbox helpers,
 * not through a mailbox.
 */
import { expect, test } from '@playwright/test'
import { mailedLink, sentTo } from './outbox'
import { newOwner, password } from './people'
import { signIn } from './signIn'

test('an owner gives a colleague another role and a last day, and reads why they cannot leave', async ({ page }) => {
  await signIn(page, 'maya', '/settings/team')
  const tomas = page.getByRole('row').filter({ hasText: 'Tomas Novak' })
  // Picks an entry from the menu of one person. It does not wait for what the entry brings up; the
  // caller's next locator does that.
  const open = async (name: string, choice: string) => {
    await page.getByRole('button', { name: `More for ${name}` }).click()
    await page.getByRole('menuitem', { name: choice }).click()
  }
  await open('Tomas Novak', 'Role')
  await page.getByRole('menuitemcheckbox', { name: 'Auditor' }).click()
  await expect(tomas.getByText('Auditor')).toBeVisible()

  await open('Tomas Novak', 'Last day')
  await page.getByRole('textbox', { name: 'Last day' }).fill('2031-05-14')
  await page.getByRole('button', { name: 'Save' }).click()
  // The date goes in as 2031-05-14 and is shown as day and month. getByText looks for a part of
  // the text, so a year after it would pass too.
  await expect(tomas.getByText('until 14 May')).toBeVisible()

  // Opened without open(), which would try to click the entry: Playwright waits for a disabled
  // entry to become enabled, and the test would run out of time.
  await page.getByRole('button', { name: 'More for Maya Okafor' }).click()
  await expect(page.getByRole('menuitem', { name: 'Last owner' })).toBeDisabled()
})

test('an invited person signs in with the password that they were told, and then chooses their own', async ({
  page,
  browser,
  request,
}) => {
  // Triples the time limit, as two people sign in here and two mails are waited for.
  test.slow()
  const email = `${crypto.randomUUID()}@people.example`
  await signIn(page, 'maya', '/settings/team?tab=invitations')
  // pressSequentially sends a key event for each character, so the comma reaches the field as a
  // keystroke, where fill() would set the whole text at once.
  await page.getByLabel('Email addresses').pressSequentially(`${email.toUpperCase()}, jo@people`)
  await page.getByText('Image and first password').click()
  await page.getByRole('button', { name: 'Generate a password' }).click()
  await page.getByRole('button', { name: 'Send invitation' }).click()
  await expect(page.getByText('jo@people is not a complete address')).toBeVisible()
  // Clears away the faulty address. The good one is still invited by the second press, as its
  // entry in the list shows.
  await page.getByLabel('Email addresses').fill('')
  await page.getByRole('button', { name: 'Send invitation' }).click()
  const told = page.getByRole('region', { name: 'First password' })
  // Kept for the login further down, where the guest types this value.
  const first = await told.getByRole('textbox').inputValue()
  await expect(page.getByRole('listitem').filter({ hasText: email }).getByText('open until')).toBeVisible()

  // browser.newPage() comes with a context of its own, so the guest does not share the owner's
  // session.
  const guest = await browser.newPage()
  await guest.goto(await mailedLink(request, email))
  await guest.getByRole('button', { name: `Continue as ${email}` }).click()
  await expect(guest.getByLabel('New password')).toBeVisible()
  // Cookies and local storage both go, so that the login page asks for the password instead of
  // finding a session.
  await guest.context().clearCookies()
  await guest.evaluate(() => localStorage.clear())

  await guest.goto('/auth/login')
  await guest.getByLabel('Email address').fill(email)
  await guest.getByLabel('Password', { exact: true }).fill(first)
  await guest.keyboard.press('Enter')
  // Whoever invited them knows it, too.
  const latestCode = async () => (await sentTo(request, email))[0]?.code ?? ''
  // The mail with the code comes some time after the password. An entry or a code that is not
  // there counts as '', which keeps the poll going.
  await expect.poll(latestCode).not.toBe('')
  await guest.getByLabel('Or enter the code from the email').fill(await latestCode())
  await expect(guest.getByRole('heading', { name: 'Choose your password' })).toBeVisible()
  await guest.getByLabel('New password').fill(password)
  await guest.getByLabel('Repeat the password').fill(password)
  await guest.keyboard.press('Enter')
  await expect(guest.getByRole('heading', { name: 'Choose your password' })).toBeHidden()
  await guest.close()
})

test('an administrator matches the columns of a file and follows its invitations', async ({ page }) => {
  const email = `${crypto.randomUUID()}@people.example`
  // Of the three rows, one has an incomplete address, which leaves 2 to send. One of those belongs
  // to somebody who is on the team already, so the progress ends at 1 of 2.
  const file = `Job;Who;Contact\nPotter;Lina Dahl;${email}\nPotter;Jo;jo@people\nFounder;Maya;maya@halden.example`
  await signIn(page, 'maya', '/settings/team?tab=invitations')
  await page
    .getByLabel('People from a CSV file')
    .setInputFiles({ name: 'people.csv', mimeType: 'text/csv', buffer: Buffer.from(file) })
  await page.getByRole('combobox', { name: 'Who fills' }).click()
  await page.getByRole('option', { name: 'Name or first name' }).click()
  await expect(page.getByText(`${email} · Lina Dahl`)).toBeVisible()
  await expect(page.getByText('1 faulty line')).toBeVisible()
  await page.getByRole('button', { name: 'Send 2 invitations' }).click()
  const progress = page.getByRole('region', { name: 'Progress of the invitations' })
  await expect(progress.getByText('1 of 2 invited')).toBeVisible()
  await expect(progress.getByRole('listitem').filter({ hasText: 'maya@halden.example' })).toContainText('Already on')
})

test('people are dragged from one group to another, and go back', async ({ page }) => {
  const { client, email, workspace_id } = await newOwner(page.request, 'Grouped kiln')
  const { data } = await client.auth.getUser()
  // The id is made here, so that the seat below can name the group without reading it back.
  const fair = { id: crypto.randomUUID(), workspace_id, name: 'Fair' }
  await client
    .from('user_groups')
    .insert([fair, { id: crypto.randomUUID(), workspace_id, name: 'Kiln' }])
    .throwOnError()
  const seat = { workspace_id, group_id: fair.id, user_id: data.user?.id ?? '' }
  await client.from('user_group_members').insert(seat).throwOnError()

  await signIn(page, email, '/settings/team?tab=groups')
  const group = (name: string) => page.getByRole('navigation', { name: 'Groups' }).getByRole('link', { name })
  await group('Fair').click()
  // Looks inside the region of Fair alone, so the person counts as hidden once the drag has taken
  // them to Kiln.
  const person = page.getByRole('region', { name: 'Fair' }).getByRole('listitem')
  await person.dragTo(group('Kiln'))
  await expect(page.getByText('1 person is in Kiln now')).toBeVisible()
  await expect(person).toBeHidden()
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(person).toBeVisible()
  await expect(group('Kiln')).toContainText('0')
})
