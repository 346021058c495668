import { expect, type Page, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

const texts = (page: Page) => page.locator('[data-text]').allTextContents()

test('people write a page together, and no letter is lost on a slow line, without one, or by a reload', async ({
  page,
  browser,
}) => {
  const { owner, member, workspace_id } = await newTeam(page.request, 'Kiln of words')
  await owner.client
    .from('memberships')
    .update({ role: 'editor' })
    .eq('workspace_id', workspace_id)
    .neq('role', 'owner')
    .throwOnError()
  await signIn(page, owner.email, '/intelligence/wiki')
  // The button moves to the middle of an empty page.
  await expect(page.getByText('No pages yet')).toBeVisible()
  await page.getByRole('button', { name: 'New Page' }).click()
  const title = page.getByRole('textbox', { name: 'Title' })
  await expect(title).toBeFocused()
  await page.keyboard.type('Firing')

  await page.route('**/rpc/write_blocks', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 700))
    await route.continue()
  })
  await page.keyboard.press('Enter')
  await page.keyboard.type('# Cones')
  const lines = Array.from({ length: 12 }, (_, line) => `cone ${line}, as fast as one can`)
  await page.keyboard.press('Enter')
  await page.keyboard.type('- ')
  for (const line of lines) {
    await page.keyboard.type(line)
    await page.keyboard.press('Enter')
  }
  page.on('dialog', (dialog) => void dialog.accept())
  await page.reload()
  await expect.poll(() => texts(page)).toEqual(['Cones', ...lines, ''])
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.unroute('**/rpc/write_blocks')

  await page.getByRole('button', { name: 'Publish' }).click()
  const colleague = await browser.newPage()
  await signIn(colleague, member.email, new URL(page.url()).pathname)
  await expect.poll(() => texts(colleague)).toEqual(['Cones', ...lines, ''])
  // Each sees that the other one is here.
  await expect(page.getByRole('img', { name: 'Bo Vik' }).first()).toBeVisible()
  const first = (who: Page) => who.locator('[data-text]').nth(1)
  await first(page).click()
  await page.keyboard.press('Home')
  await first(colleague).click()
  await colleague.keyboard.press('End')
  await Promise.all([
    page.keyboard.type('Small ', { delay: 30 }),
    colleague.keyboard.type(', but not today', { delay: 30 }),
  ])
  for (const who of [page, colleague])
    await expect(first(who)).toHaveText('Small cone 0, as fast as one can, but not today')

  await page.context().setOffline(true)
  await page.keyboard.type('and clean ')
  await expect(page.getByText('Not saved yet')).toBeVisible()
  await page.context().setOffline(false)
  await expect(first(colleague)).toHaveText('Small and clean cone 0, as fast as one can, but not today')
})

test('a page is formatted, goes back in its history, and is filed, exported and found', async ({ page }) => {
  const { owner } = await newTeam(page.request, 'Kiln of pages')
  const { data: other } = await owner.client
    .from('pages')
    .insert({ title: 'Kiln safety', status: 'published', workspace_id: owner.workspace_id })
    .select('id')
    .single()
    .throwOnError()
  await signIn(page, owner.email, '/intelligence/wiki')
  await expect(page.getByRole('row').filter({ hasText: 'Kiln safety' })).toBeVisible()
  await page.getByRole('button', { name: 'New Page' }).click()
  await expect(page.getByRole('textbox', { name: 'Title' })).toBeFocused()
  await page.keyboard.type('Glazes')
  await page.keyboard.press('Enter')
  await page.keyboard.type('Wear a mask')
  await page.keyboard.press('Control+Shift+ArrowLeft')
  await page.getByRole('button', { name: 'Bold' }).click()
  await expect(page.locator('strong')).toHaveText(/^mask/)
  await page.keyboard.press('End')
  await page.keyboard.type(', see @safety')
  await page.getByRole('option', { name: 'Kiln safety' }).click()
  await page.keyboard.press('Enter')
  await page.keyboard.type('/tab')
  await page.getByRole('option', { name: 'Table' }).click()
  await expect(page.getByRole('table')).toBeVisible()

  await page.getByRole('tab', { name: 'History' }).click()
  await page.getByRole('button', { name: 'As it was opened' }).click()
  await expect(page.locator('[data-block]')).toHaveCount(0)
  await page.getByRole('list', { name: 'History' }).getByRole('button', { name: 'Table' }).click()
  await expect(page.getByRole('table')).toBeVisible()
  await expect(page.locator('strong')).toHaveText(/^mask/)

  const download = page.waitForEvent('download')
  await page.getByRole('button', { name: 'This page', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Export' }).click()
  await page.getByRole('menuitem', { name: 'Markdown' }).click()
  expect((await download).suggestedFilename()).toBe('Glazes.md')
  await page.getByRole('button', { name: 'Publish' }).click()
  await expect(page.getByRole('button', { name: 'Share' })).toBeVisible()

  await page.getByRole('link', { name: 'Kiln safety' }).first().click()
  await page.waitForURL(`**/knowledge/${other.id}`)
  await page.getByRole('tab', { name: 'Linked from' }).click()
  await expect(page.getByText('1 page linking to this')).toBeVisible()
  await page.goto('/intelligence/kb')
  await page.getByRole('link', { name: 'Glazes' }).last().click()
  await expect(page.getByRole('textbox', { name: 'Title' })).toHaveText('Glazes')

  await page.goto(`/knowledge/${crypto.randomUUID()}`)
  await expect(page.getByText('This page can’t be found')).toBeVisible()
  await page.getByRole('button', { name: 'Go to the wiki' }).click()
  await expect(page.getByRole('row').filter({ hasText: 'Glazes' })).toBeVisible()
})
