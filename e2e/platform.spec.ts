/*
 * Goes through the pages for those who run the platform, signed in as an operator. It covers demo
 * requests, the suspending, deleting and restoring of a workspace, and the costs and playground of
 * AI. Changes are checked where they have to last: after a reload, or in the browser of a member
 * who is signed in at the same time. The second test depends on its order, since the workspace has
 * to be reactivated, deleted and then restored so that it ends up present again.
 */
import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('people who run the platform answer demo requests, without a workspace of their own', async ({ page }) => {
  await signIn(page, 'operator@zorvex.example', '/super-admin/demo-leads')
  const rows = page.getByRole('table', { name: 'Demo Requests' }).getByRole('row')
  // A locator looks for its row anew at each use, so this one still finds the request after the
  // table is sorted and reloaded.
  const request = rows.filter({ hasText: 'Mateo Ruiz' })
  await request.getByRole('button', { name: 'Read more' }).click()
  await expect(request.getByRole('button', { name: 'Show less' })).toBeVisible()

  await request.getByRole('button', { name: 'Status of the request by Mateo Ruiz' }).click()
  // The wait is set up before the choice is made and finished before going on. Otherwise the
  // reload below could come before the new status was stored.
  const stored = page.waitForResponse((answer) => answer.request().method() === 'PATCH')
  await page.getByRole('menu').getByText('Contacted').click()
  await stored
  await page.getByRole('button', { name: 'Name', exact: true }).click()
  // The header is a row too, so the first request is at index 1. The same row after the reload
  // shows that the sorting was kept.
  await expect(rows.nth(1)).toContainText('Amina Yusuf')
  await page.reload()
  await expect(rows.nth(1)).toContainText('Amina Yusuf')
  await expect(request).toContainText('Contacted')

  // Home is in no workspace, so it leads to what they do.
  await page.getByRole('link', { name: 'Zorvex', exact: true }).click()
  await expect(page).toHaveURL(/super-admin\/health$/)
})

test('operators suspend a workspace, whose members go on once it is reactivated, and restore a deleted one', async ({
  page,
  browser,
}) => {
  await signIn(page, 'operator@zorvex.example', '/super-admin')
  const search = page.getByRole('searchbox', { name: 'Search workspaces' })
  await search.fill('norrsken')
  await page.getByRole('link', { name: 'Norrsken Glas' }).click()
  await expect(page.getByRole('heading', { name: 'Norrsken Glas' })).toBeVisible()
  // The menu is opened afresh for every entry. The search stays within the main part of the page,
  // so a button of the same name elsewhere is not taken.
  const choose = async (entry: string) => {
    await page.getByRole('main').getByRole('button', { name: 'More', exact: true }).click()
    await page.getByRole('menuitem', { name: entry }).click()
  }
  await choose('Suspend…')
  await page.getByRole('button', { name: 'Suspend', exact: true }).click()
  await expect(page.getByText('Workspace suspended')).toBeVisible()

  // The member gets a context of their own, which keeps the operator signed in on the first page.
  const member = await browser.newPage()
  await signIn(member, 'sofie@norrskenglas.example', '/customers/contacts')
  await expect(member.getByRole('heading', { name: 'Norrsken Glas is paused' })).toBeVisible()
  await choose('Reactivate')
  // Nobody reloads the member's page. It has to notice the reactivation by itself within 30
  // seconds, and still be at the address that was first asked for.
  await expect(member.getByRole('heading', { name: 'Contacts' })).toBeVisible({ timeout: 30_000 })
  await expect(member).toHaveURL(/customers\/contacts$/)

  await choose('Delete…')
  // Deleting asks for the name of the workspace to be typed first.
  await page.getByRole('textbox', { name: /to confirm/ }).fill('Norrsken Glas')
  await page.getByRole('button', { name: 'Delete workspace' }).click()
  await expect(page.getByText('Workspace deleted')).toBeVisible()
  await page.getByRole('link', { name: 'Workspaces' }).first().click()
  await page.getByRole('tab', { name: 'Deleted' }).click()
  const row = page.getByRole('row').filter({ hasText: 'Norrsken Glas' })
  // The list of deleted workspaces also tells who deleted each one, here the operator of this
  // test.
  await expect(row).toContainText('operator@zorvex.example')
  await row.getByRole('button').last().click()
  await page.getByRole('menuitem', { name: 'Restore' }).click()
  // Restoring takes the workspace off this list, so no row with its name may be left.
  await expect(row).toHaveCount(0)
})

test('operators read what AI costs, try it in the playground, and find the answers of a batch later', async ({
  page,
}) => {
  await signIn(page, 'operator@zorvex.example', '/super-admin/health')
  await expect(page.getByText('Answer time of the database')).toBeVisible()
  await page.getByRole('tab', { name: 'AI', exact: true }).click()
  await page.getByRole('button', { name: 'Since: Today' }).click()
  await page.getByRole('menu').getByText('Last 30 days').click()
  const costs = page.getByRole('table', { name: 'Costs of AI' })
  await expect(costs.getByRole('row', { name: /Halden Ceramics/ })).toContainText('$')
  await costs.getByRole('link', { name: 'Fjordlys Bakery' }).click()
  await expect(page.getByRole('heading', { name: 'Fjordlys Bakery' })).toBeVisible()

  await page.goto('/gateway/playground')
  await page.getByLabel('Question').fill('Name a blue glaze')
  await page.getByRole('button', { name: 'Ask', exact: true }).click()
  const result = page.getByRole('region', { name: 'Result' })
  await expect(result.getByText('Complete')).toBeVisible()
  await expect(result).toContainText('Name a blue glaze')
  await page.getByRole('tab', { name: 'Speech' }).click()
  await expect(page.getByText('No AI provider is connected. Whoever runs this copy')).toBeVisible()

  await page.getByRole('tab', { name: 'Batch' }).click()
  await page.getByRole('radio', { name: 'JSONL' }).click()
  // The line is valid JSON but has no `custom_id`, so it must be refused with the number of the
  // line, before a batch is made.
  await page.getByRole('textbox', { name: 'JSONL' }).fill('{"messages": []}')
  await page.getByRole('button', { name: 'Send', exact: true }).click()
  await expect(page.getByText('Line 1: must have custom_id and messages')).toBeVisible()
  await page.getByRole('radio', { name: 'Rows' }).click()
  await page.getByRole('button', { name: 'Send', exact: true }).click()
  // The answers may already be there when the page is first read, so both states are accepted.
  // Checking for none alone would fail whenever the batch was quick.
  await expect(page.getByText('0 of 2 answered').or(page.getByText('2 of 2 answered'))).toBeVisible()
  // Opening the tab anew shows that the batch is found again without anything kept in the page,
  // and now both answers have to arrive.
  await page.goto('/gateway/playground?tab=batch')
  await expect(page.getByText('2 of 2 answered')).toBeVisible({ timeout: 30_000 })
})
