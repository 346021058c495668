import { expect, type Page, test } from '@playwright/test'
import type { Json } from '~/packages/db/database.types'
import { newOwner } from './people'
import { signIn } from './signIn'

const element = (id: string, type: string, more = {}) => ({
  id,
  type,
  x: 100,
  y: 100,
  width: 300,
  height: 300,
  ...more,
})

async function openDesign(tab: Page, elements: Json[] = []) {
  const { client, email, workspace_id } = await newOwner(tab.request, 'Kiln of sizes')
  const id = crypto.randomUUID()
  const size = { width: 1080, height: 1080 }
  const design = {
    id,
    workspace_id,
    name: 'Spring sale',
    project_type: 'design',
    content: { pages: [{ id: 'page', name: 'Page 1', ...size, elements }] },
  }
  await client.from('workspace_design_projects').insert(design).throwOnError()
  return { client, workspace_id, open: () => signIn(tab, email, `/create/editor?design=${id}&panel=templates`) }
}

test('a template takes the place of a page or comes after it, and undo brings the page back', async ({ page }) => {
  const { client, workspace_id, open } = await openDesign(page, [element('own', 'circle')])
  const template = {
    id: crypto.randomUUID(),
    workspace_id,
    scope: 'tenant',
    status: 'published',
    project_type: 'design',
    name: 'Square offer',
    width: 540,
    height: 540,
    unit: 'px',
    pages: [
      { id: 't', name: 'Offer', width: 540, height: 540, elements: [element('offer', 'text', { text: 'Half price' })] },
    ],
  }
  await client.from('design_templates').insert(template).throwOnError()
  await open()
  const stage = page.getByRole('application')
  await page.getByRole('searchbox', { name: 'Search templates' }).fill('Square offer')
  await page.getByRole('button', { name: 'Square offer' }).click()
  await page.getByRole('button', { name: 'Fit into this page' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Replace this page' }).click()
  await expect(stage.getByText('Half price')).toBeVisible()
  await expect(stage.locator('[data-element-id="own"]')).toHaveCount(0)
  await page.getByRole('button', { name: /^Undo/ }).click()
  await expect(stage.locator('[data-element-id="own"]')).toBeVisible()

  await page.getByRole('button', { name: 'Square offer' }).click()
  await page.getByRole('button', { name: 'Use with its own size' }).click()
  await page.getByRole('radio', { name: 'Add after it' }).check()
  await page.getByRole('checkbox', { name: /Don’t ask again/ }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Add after it' }).click()
  await expect(page.getByRole('button', { name: 'Page 2 of 2' })).toBeVisible()
  await expect(stage.getByText('Half price')).toBeVisible()
})

test('shapes, tables and diagrams build a page, of which copies come in other sizes', async ({ page }) => {
  const { open } = await openDesign(page, [element('mark', 'circle', { rotation: 30, fill: '#33483f' })])
  await open()
  const stage = page.getByRole('application')
  const properties = page.getByRole('complementary', { name: 'Properties' })
  await page.getByTestId('sidebar-panel-elements').click()
  await stage.locator('[data-element-id="mark"]').click()
  await page.getByRole('button', { name: 'Replace selected element: Arrow to the right' }).click()
  await expect(stage.locator('[data-element-id="mark"] path')).toHaveAttribute('d', /L180,0 /)
  await expect(properties.getByLabel('∠')).toHaveValue('30°')

  await page.getByRole('button', { name: 'Table of 1 rows and 1 columns' }).focus()
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowRight', 'ArrowRight', 'ArrowRight', 'Enter'])
    await page.keyboard.press(key)
  await expect(stage.getByRole('row')).toHaveCount(3)
  await expect(stage.getByRole('cell')).toHaveCount(12)

  await page.getByRole('button', { name: /Steps, timelines/ }).click()
  await page.getByRole('textbox', { name: 'Item 1' }).fill('Throw')
  await page.getByRole('button', { name: 'Timeline' }).click()
  await expect(stage.getByText('Throw')).toBeVisible()

  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: /^Spring sale/ }).click()
  await page.getByRole('menuitem', { name: 'Resize' }).click()
  await page.getByRole('button', { name: /^Story,/ }).click()
  await page.getByRole('button', { name: /^Banner,/ }).click()
  await page.getByRole('button', { name: 'Make 2 copies' }).click()
  await expect(page.getByRole('heading', { name: '2 copies are ready' })).toBeVisible()
  const copy = await page.getByRole('link', { name: /Story/ }).getAttribute('href')
  await page.goto(copy ?? '')
  await expect(page.getByRole('button', { name: /^Spring sale, Story/ })).toBeVisible()
  await expect(stage.getByText('Throw')).toBeVisible()
})
