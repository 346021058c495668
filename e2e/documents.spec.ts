/*
 * Takes a document through its life in a real browser: written on a desktop, edited offline, set
 * back to a version and read by link, then opened once more on a phone-sized touch screen. The
 * desktop test is one long chain in which later stages rely on the text that earlier ones left, so
 * its steps cannot be reordered freely. The phone test stands apart and starts from a document
 * that is already listed for its account.
 */
import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'
import { waitUntilKept } from './waitUntilKept'

// The reload without a connection in the first test needs a service worker to answer it; without
// one the browser would show its own network error instead of the editor.
test.use({ serviceWorkers: 'allow' })

test('a document is written, survives a lost connection, goes back to a version, and is read by a link', async ({
  page,
  context,
  browser,
}) => {
  test.slow()
  const { email } = await newOwner(page.request, 'Kiln of words')
  await signIn(page, email, '/create')
  await page.getByRole('link', { name: /^Document/ }).click()
  const text = page.getByRole('textbox', { name: 'Text' })
  await expect(text).toBeFocused()
  await page.keyboard.type('Glaze notes')
  // The heading applies to the line that holds the cursor, and Enter then starts a fresh line
  // below it. The visitor at the end relies on this split: "Glaze notes" as a heading, "Fire
  // slowly." as text.
  await page.getByRole('button', { name: 'Heading 1' }).click()
  await page.keyboard.press('Enter')
  await page.keyboard.type('Fire slowly.')
  await expect(page.getByRole('banner').getByText('Saved', { exact: true })).toBeVisible()
  await expect(page).toHaveURL(/document-editor\?id=/)
  await expect(page.getByRole('button', { name: 'Glaze notes' })).toBeVisible()

  // Has to come before the connection is cut, because after that the page can fetch nothing more
  // that the reload would need.
  await waitUntilKept(page)
  await context.setOffline(true)
  await page.keyboard.type(' Then wait.')
  await expect(page.getByText('Saved locally — will sync when reconnected')).toBeVisible()
  await page.reload()
  await expect(text).toContainText('Fire slowly. Then wait.')
  await context.setOffline(false)
  await expect(page.getByRole('banner').getByText('Saved', { exact: true })).toBeVisible({ timeout: 30_000 })

  await page.getByRole('tab', { name: 'File' }).click()
  await page.getByRole('button', { name: 'Version history' }).click()
  await page.getByRole('button', { name: 'Restore “Version 1”' }).click()
  await expect(page.getByText('Saved as a new version.')).toBeVisible()
  // Version 1 predates the words typed offline, so their absence shows that the older text really
  // came back into the editor.
  await expect(text).not.toContainText('Then wait')
  await page.getByRole('button', { name: 'Version history' }).click()
  // The text from before, and the first one.
  await expect(page.getByRole('button', { name: /^Restore “Version/ })).toHaveCount(2)
  await page.keyboard.press('Escape')

  await page.getByRole('button', { name: 'Share' }).click()
  await page.getByRole('tab', { name: 'Links' }).click()
  await page.getByText('Anyone with a link').click()
  await page.getByRole('button', { name: 'Create link' }).click()
  // The dialog opened by the first click has a button of the same name, and last() takes the one
  // that comes later in the page.
  await page.getByRole('button', { name: 'Create link' }).last().click()
  const link = await page.getByRole('textbox', { name: /link/i }).first().inputValue()
  // A page made from the browser gets a context of its own, without the owner's session, so the
  // link alone has to open the document.
  const visitor = await browser.newPage()
  await visitor.goto(link)
  await expect(visitor.getByRole('article').getByRole('heading', { name: 'Glaze notes' })).toBeVisible()
  await expect(visitor.getByRole('article')).toContainText('Fire slowly.')
})

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, serviceWorkers: 'block' })

  test('a document is read first, and written after a tap on the pencil', async ({ page }) => {
    await signIn(page, 'priya', '/create/projects?kind=document')
    await page.getByRole('link', { name: 'Glaze recipes', exact: true }).click()
    const text = page.getByRole('textbox', { name: 'Text' })
    await expect(text).toHaveAttribute('contenteditable', 'false')
    await page.getByRole('button', { name: 'Edit document' }).click()
    await expect(text).toBeFocused()
    // Nothing is selected here, so Bold has to hold for the text typed next; the weight of 700
    // proves that it did.
    await page.getByRole('button', { name: 'Bold' }).click()
    await page.keyboard.type('Read me first. ')
    await expect(text.getByText('Read me first.')).toHaveCSS('font-weight', '700')
    await page.getByRole('button', { name: 'Finish editing' }).click()
    await expect(text).toHaveAttribute('contenteditable', 'false')
  })
})
