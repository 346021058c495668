/*
 * Fills a knowledge base while a colleague watches the same list in a second browser session. The
 * owner makes a folder, uploads four files that meet different fates, and then closes one of them
 * to others. The colleague's page is never reloaded, so what changes there has come by itself.
 */
import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

/**
 * The file exists in memory only, in the form that setFiles takes.
 */
const text = (name: string, words: string) => ({ name, mimeType: 'text/plain', buffer: Buffer.from(words) })

test('documents are uploaded, read, opened, moved and kept for certain people', async ({ page, browser }) => {
  const { owner, member } = await newTeam(page.request, 'Kiln of knowledge')
  const colleague = await browser.newPage()
  await Promise.all([
    signIn(page, owner.email, '/intelligence/kb'),
    signIn(colleague, member.email, '/intelligence/kb'),
  ])
  await page.getByRole('button', { name: 'More choices' }).first().click()
  await page.getByRole('menuitem', { name: 'New Folder' }).click()
  await page.getByRole('textbox', { name: 'Name' }).fill('Recipes')
  await page.getByRole('button', { name: 'Create folder' }).click()
  await page.getByRole('link', { name: /^Recipes/ }).click()

  // The wait begins before the click and is awaited after it, as the event could otherwise pass
  // before anybody listens.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Add', exact: true }).first().click()
  await (
    await chooser
  ).setFiles([
    text('Celadon.txt', 'Sieve it twice.'),
    text('Salary bands.txt', 'Throwers earn more.'),
    { name: 'Film.mov', mimeType: 'video/quicktime', buffer: Buffer.from('x') },
    { name: 'Broken.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4 nothing') },
  ])
  await expect(page.getByRole('alert')).toContainText('Film.mov File type not supported')
  // The row is searched for anew at each use, so the same call sees its text change while the
  // document is read.
  const row = (name: string) => page.getByRole('row').filter({ hasText: name })
  await expect(row('Celadon')).toContainText('In Knowledge Base', { timeout: 20_000 })
  // The file begins like a PDF but has nothing behind its first line, so it is taken in by type
  // and fails only when it is read.
  await expect(row('Broken')).toContainText('The PDF is damaged', { timeout: 20_000 })

  // What a colleague adds appears by itself, and so does what is closed again.
  await expect(colleague.getByRole('link', { name: 'Salary bands' })).toBeVisible()
  await row('Salary bands')
    .getByRole('button', { name: /^More for/ })
    .click()
  await page.getByRole('menuitem', { name: 'Who can open it' }).click()
  await page.getByRole('switch', { name: 'Only certain people' }).click()
  await expect(page.getByText('Document is now restricted')).toBeVisible()
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  // The link was seen here before the document was restricted, which is what gives its absence a
  // meaning.
  await expect(colleague.getByRole('link', { name: 'Salary bands' })).toBeHidden()

  await colleague.getByRole('link', { name: 'Celadon' }).click()
  await expect(colleague.getByText('Sieve it twice.')).toBeVisible()
})
