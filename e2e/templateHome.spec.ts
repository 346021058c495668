/*
 * Checks that a manager's arrangement of the templates page reaches a colleague once it is
 * published. Two collections and a template for each are written to the database, the manager
 * arranges the page, and the colleague then opens it in a separate context. The headings of level
 * 2 are compared as a whole list at each stage, which tests the order of the parts and their
 * presence together.
 */
import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('a manager arranges the first view of the templates, and colleagues have it once it is published', async ({
  page: tab,
  browser,
}) => {
  const { owner, member, workspace_id } = await newTeam(tab.request, 'Kiln of shelves')
  const collections = ['Cards', 'Posters'].map((name) => ({ workspace_id, name, is_published: true }))
  await owner.client.from('workspace_template_collections').insert(collections).throwOnError()
  const template = {
    workspace_id,
    scope: 'tenant',
    project_type: 'design',
    status: 'published',
    width: 210,
    height: 297,
  }
  // Each template takes the name of a collection as its category, as 'First of Cards' does with
  // 'Cards'.
  const templates = collections.map(({ name: category }) => ({ ...template, name: `First of ${category}`, category }))
  await owner.client.from('design_templates').insert(templates).throwOnError()

  // Parts further down come once they are in view.
  const high = { width: 1280, height: 1800 }
  await tab.setViewportSize(high)
  await signIn(tab, owner.email, '/create/templates')
  const parts = (page: typeof tab) => page.getByRole('main').getByRole('heading', { level: 2 })
  await expect(parts(tab)).toHaveText([
    'Most Used',
    'Shared templates',
    'Collections',
    'Company brand',
    'My brand',
    'Overview',
  ])
  await tab.getByRole('button', { name: 'Arrange' }).click()
  await tab.getByLabel('Address of a video').fill('https://youtu.be/dQw4w9WgXcQ')
  await tab.getByRole('button', { name: 'Move Newest' }).focus()
  // Space picks the part up, three arrows raise it and the second Space puts it down. The pause
  // lets each step finish before the next key.
  for (const key of ['Space', 'ArrowUp', 'ArrowUp', 'ArrowUp', 'Space']) {
    await tab.keyboard.press(key)
    await tab.waitForTimeout(300)
  }
  for (const name of ['Overview', 'Company brand']) await tab.getByRole('switch', { name }).click()
  const featured = tab.getByRole('region', { name: 'Collections', exact: true })
  await featured.getByRole('checkbox', { name: 'Posters' }).check()
  await featured.getByLabel('Title of Posters').fill('For the wall')
  await tab.keyboard.press('Enter')
  // What was changed is there after a reload, for whoever arranges the page alone.
  await expect(async () => {
    // A reload may come before the change is stored, so reload and check are repeated together.
    // The limit of 3 seconds ends a failed attempt early enough for another one.
    await tab.reload()
    await expect(featured.getByLabel('Title of Posters')).toHaveValue('For the wall', { timeout: 3000 })
  }).toPass()
  await tab.getByRole('button', { name: 'Publish' }).click()
  await expect(parts(tab)).toHaveText(['Newest', 'Shared templates', 'Collections', 'My brand'])

  const other = await (await browser.newContext({ viewport: high })).newPage()
  await signIn(other, member.email, '/create/templates')
  await expect(parts(other)).toHaveText(['Newest', 'Shared templates', 'Collections', 'My brand'])
  await expect(other.getByRole('link', { name: 'For the wall 1' })).toBeVisible()
  // The short address that was typed in has become an embedded player with the same video id, and
  // it starts muted.
  await expect(other.locator('iframe')).toHaveAttribute('src', /\/embed\/dQw4w9WgXcQ\?.*mute=1/)
  await expect(other.getByRole('button', { name: 'Arrange' })).toBeHidden()
})
