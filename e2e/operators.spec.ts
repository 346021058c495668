/*
 * Tests the operators' console on rights, announcements and accounts. In the first test one
 * operator changes a role while a colleague has the console open, and the colleague's menu has to
 * follow without a reload. The second publishes and ends a banner, then deletes a person made for
 * this test, whose email address also makes the title and the search unique.
 */
import { expect, test } from '@playwright/test'
import { newPerson } from './people'
import { signIn } from './signIn'

test('a role gets one right more, which a colleague has at the next click, and the console shows as that role sees it', async ({
  page,
  browser,
}) => {
  // Has its own context, so both people are signed in at once.
  const colleague = await browser.newPage()
  await signIn(colleague, 'kim@zorvex.example', '/super-admin')
  const panel = colleague.getByRole('navigation')
  await expect(panel.getByRole('link', { name: 'Users' }).first()).toBeVisible()

  await signIn(page, 'operator@zorvex.example', '/super-admin/users?tab=roles')
  await page.getByRole('radio', { name: 'Support' }).click()
  // The first round gives the right and the second takes it away, which also leaves the role
  // without it for later runs. Each round names another link, so the colleague really changes
  // page.
  for (const [isOn, next] of [
    [true, 'Users'],
    [false, 'Workspaces'],
  ] as const) {
    await page.getByRole('checkbox', { name: 'Phones' }).setChecked(isOn)
    // Waited for from before the press, and awaited before the colleague clicks: that click must
    // come after the role is stored.
    const saved = page.waitForResponse((answer) => /platform_role_config\?on_conflict/.test(answer.url()))
    await page.getByRole('button', { name: 'Save role' }).click()
    await saved
    await panel.getByRole('link', { name: next }).first().click()
    // A count works for both rounds: the link must be there once, or not at all.
    await expect(panel.getByRole('link', { name: 'Phones' })).toHaveCount(isOn ? 1 : 0)
  }

  await page.getByRole('button', { name: 'Preview as role' }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Support' }).click()
  await expect(page.getByText(/Previewing the console as the Support role/)).toBeVisible()
  // Gone for as long as the preview lasts; after the exit the operator's own links must be back.
  await expect(page.getByRole('link', { name: 'Service Keys' })).toHaveCount(0)
  await page.getByRole('button', { name: 'Exit preview' }).click()
  await expect(page.getByRole('link', { name: 'Service Keys' }).first()).toBeVisible()
})

test('operators publish a banner as they saw it, end it, and delete an account', async ({ page, request }) => {
  const { email } = await newPerson(request, 'Liv Strand')
  await signIn(page, 'operator@zorvex.example', '/super-admin/announcements/new')
  const title = `Maintenance ${email.slice(0, 8)}`
  await page.getByRole('textbox', { name: 'Title' }).fill(title)
  await expect(page.getByRole('region', { name: 'How people see it' })).toContainText(title)
  await page.getByRole('link', { name: 'Users' }).first().click()
  const question = page.getByRole('alertdialog', { name: 'Leave without saving?' })
  // Staying must keep the draft, since Publish is pressed next without typing the title again.
  await question.getByRole('button', { name: 'Cancel' }).click()
  await page.getByRole('button', { name: 'Publish' }).click()
  await expect(page.getByText('Announcement published')).toBeVisible()
  await page.getByRole('button', { name: 'End now' }).click()
  // Looked up by its title, as other announcements may stand in the same table.
  await expect(page.getByRole('row').filter({ hasText: title })).toContainText('Over')

  // The start of the address narrows the list to this person, as others may bear the same name.
  await page.goto(`/super-admin/users?q=${email.slice(0, 13)}`)
  await page.getByRole('button', { name: 'Liv Strand' }).click()
  await page.getByRole('button', { name: 'Delete account…' }).click()
  await page
    .getByRole('dialog', { name: /Delete the account/ })
    .getByRole('button', { name: 'Delete' })
    .click()
  await expect(page.getByText(/User permanently deleted/)).toBeVisible()
  // The search still stands, so the empty list shows that the account has left it.
  await expect(page.getByText('Nobody matches')).toBeVisible()
})
