import { expect, test } from '@playwright/test'
import { newDesign } from './design'
import { newOwner } from './people'
import { signIn } from './signIn'

const words = 'Our new scents'

test('what a panel adds to a design is gone on with at once', async ({ page }) => {
  await signIn(page, 'aiko', await newDesign([]))
  const stage = page.getByRole('application')
  const elements = stage.locator('[data-element-id]')
  const panels = page.getByRole('navigation', { name: 'Panels' })
  await panels.getByRole('button', { name: 'Text', exact: true }).click()
  await page.getByRole('button', { name: 'Add a heading' }).click()
  await expect(page.getByRole('textbox', { name: 'Text', exact: true })).toBeFocused()
  await page.keyboard.type(words)
  await expect(elements).toHaveText([words])
  await page.getByRole('button', { name: /^Undo/ }).click()
  await expect(elements).toHaveCount(0)

  await panels.getByRole('button', { name: 'Elements', exact: true }).click()
  await page.getByRole('button', { name: 'Rectangle', exact: true }).first().click()
  await page.keyboard.press('Space')
  await expect(elements).toHaveCount(1)
  await page.keyboard.press('Delete')
  await expect(elements).toHaveCount(0)
  await page.getByRole('button', { name: 'Table of 2 rows and 3 columns' }).click()
  await expect(stage.getByRole('textbox', { name: 'Row 1, column 1' })).toBeFocused()
  await page.keyboard.press('Escape')

  // A text that grows out of view moves the page, and never the stage: what is drawn lies under the pointer.
  await page.keyboard.press('t')
  await page.mouse.click(600, 300)
  for (let line = 0; line < 30; line += 1) await page.keyboard.type(`Scent ${line}\n`)
  await expect(page.getByRole('textbox', { name: 'Text', exact: true })).toContainText('Scent 29')
  await page.keyboard.press('Escape')
  await page.keyboard.press('o')
  await page.mouse.move(800, 200)
  await page.mouse.down()
  await page.mouse.move(900, 300, { steps: 4 })
  await page.mouse.up()
  await expect.poll(async () => Math.round((await elements.last().boundingBox())?.y ?? 0)).toBe(200)
})

test('a presentation waits for its words, and is not kept without any', async ({ page }) => {
  const { client, email, workspace_id } = await newOwner(page.request, 'Kiln of slides')
  const stored = async () =>
    (await client.from('studio_projects').select('name').eq('workspace_id', workspace_id)).data?.length
  await signIn(page, email, '/create')
  const begin = page.getByRole('link', { name: 'Presentation' })
  await begin.click()
  const title = page.getByRole('application').getByText('Title', { exact: true })
  await expect(title).toBeVisible()
  await page.getByRole('link', { name: 'Back to projects' }).click()
  await expect(page.getByRole('heading', { name: 'My Projects' })).toBeVisible()
  expect(await stored()).toBe(0)

  await page.goto('/create')
  await begin.click()
  await title.click()
  await page.keyboard.type(words)
  await expect.poll(stored).toBe(1)
  await expect(page).toHaveURL(/design=/)
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.reload()
  await expect(page.getByRole('application').getByText(words)).toBeVisible()
})

test('the words of a new text are written at once in films, websites and newsletters', async ({ page }) => {
  await signIn(page, 'aiko', '/create')
  const undo = page.getByRole('button', { name: /^Undo/ })
  await page.goto('/create/video-editor/editor?mode=timeline')
  await page.getByRole('navigation', { name: 'Panels' }).getByRole('button', { name: 'Text', exact: true }).click()
  await page.getByRole('button', { name: 'Add a title' }).click()
  const field = page.getByLabel('Words')
  await expect(field).toBeFocused()
  await page.keyboard.type(words)
  await expect(field).toHaveValue(words)
  await undo.click()
  await expect(field).toBeHidden()

  for (const address of ['/create/website-editor?mode=blank', '/create/email-editor?mode=blank']) {
    await page.goto(address)
    const heading = page.frameLocator('.gjs-frame').getByRole('heading')
    const panel = page.getByRole('complementary').first()
    await panel.getByRole('group').getByRole('button', { name: 'Text', exact: true }).click()
    await panel.getByRole('button', { name: 'Heading', exact: true }).click()
    await expect(heading).toHaveAttribute('contenteditable', 'true')
    await expect.poll(() => heading.evaluate((node) => node.ownerDocument.getSelection()?.toString())).toBeTruthy()
    await page.keyboard.type(words)
    await page.keyboard.press('Escape')
    await expect(heading).toHaveText(words)
    await undo.click()
    await expect(heading).toHaveCount(0)
  }
})
