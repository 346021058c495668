/*
 * Takes a newly made account through the first setup of a workspace, from the sign-in form to the
 * home page. What was typed and drawn has to be there after a reload in the middle, and the
 * person's own client finally reads what was stored.
 */
import { expect, test } from '@playwright/test'
import { newPerson, password } from './people'

// Several people and mails take part: on a busy machine that is more than half a minute.
test.describe.configure({ timeout: 90_000 })

test('a newcomer describes a workspace, loses nothing by a reload, and gets one by two presses', async ({
  page,
  request,
}) => {
  const { email, client } = await newPerson(request, 'Hanna Vik')
  await page.goto('/auth/login')
  await page.getByLabel('Email address').fill(email)
  await page.getByLabel('Password', { exact: true }).fill(password)
  await page.keyboard.press('Enter')

  const name = `Vik ${crypto.randomUUID().slice(0, 8)}`
  // A reserved name is tried first; the warning must not stand in the way of the good name after
  // it.
  await page.getByLabel('Workspace name').fill('Zorvex')
  await expect(page.getByRole('alert')).toContainText('name is reserved')
  await page.getByLabel('Workspace name').fill(name)
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Draw a simple logo' }).click()
  // The force option skips the check that the input itself can be clicked, which fails when
  // styling hides or covers it.
  await page.getByLabel('Mark 2').check({ force: true })

  // Name and chosen mark are not yet a workspace here, so the draft has to bring back both the
  // step and the preview.
  await page.reload()
  await expect(page.getByRole('heading', { name: 'Make it yours' })).toBeVisible()
  await expect(page.getByRole('figure', { name: `Preview of ${name}` })).toBeVisible()
  await page.getByRole('button', { name: 'Continue' }).click()
  await expect(page.getByLabel('Modern')).toBeChecked()
  await page.getByLabel('Fresh').check({ force: true })
  await page.getByRole('button', { name: 'Create workspace' }).dblclick()
  await page.waitForURL('/home')
  await expect(page.getByRole('button', { name: `Workspace ${name}` })).toBeVisible()
  const { data } = await client.from('workspaces').select('name, logo_url')
  // The list must equal exactly one row: a second workspace from the double press would fail here,
  // as would a missing logo.
  expect(data).toEqual([{ name, logo_url: expect.stringContaining('/logos/') }])
})
