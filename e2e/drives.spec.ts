/*
 * Brings files from two cloud drives into the files of a freshly made team, with consent given in
 * a popup. The first test chooses a folder and a file in the app's own dialog, while the second
 * replaces Google's script with a stub that reports two chosen files at once. In both, one file
 * cannot be brought over, and the page has to say so while the others still arrive.
 */
import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('somebody connects a drive, and brings a folder and a file over', async ({ page, request }) => {
  // Eight characters of a random UUID give each run a team name of its own.
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/brand/dam/files/workspace')
  await page.getByRole('button', { name: 'More choices' }).first().click()
  await page.getByRole('menuitem', { name: 'OneDrive' }).click()
  const dialog = page.getByRole('dialog', { name: 'Import from OneDrive' })
  // The wait for the popup starts together with the click, since a popup that opened before
  // anybody listened would be missed.
  const [agreeing] = await Promise.all([
    page.waitForEvent('popup'),
    dialog.getByRole('button', { name: 'Connect OneDrive' }).click(),
  ])
  await agreeing.getByRole('button', { name: 'Allow' }).click()
  await expect(dialog.getByText('kari@outside.example')).toBeVisible()
  await dialog.getByRole('checkbox', { name: 'Choose Firings' }).check()
  await dialog.getByRole('checkbox', { name: 'Choose Note.txt' }).check()
  // The folder counts by its contents: Note.txt is one file, so Firings stands for the other four.
  await expect(dialog.getByText('5 files')).toBeVisible()
  await dialog.getByRole('button', { name: 'Import', exact: true }).click()
  await expect(page.getByText('Not imported: Broken.txt')).toBeVisible()
  await expect(page.getByText('Note.txt').first()).toBeVisible()
  await page.getByRole('link', { name: 'Firings' }).first().click()
  await expect(page.getByText('Raku.txt').first()).toBeVisible()
})

/** Google's own dialog, in which somebody has chosen two files. */
const picker = `
  const chosen = { action: 'picked', docs: [{ id: 'prices', name: 'Price list' }, { id: 'gone', name: 'Gone.txt' }] }
  class PickerBuilder { setCallback(hear) { this.hear = hear; return this } build() { return { setVisible: () => this.hear(chosen) } } }
  for (const name of ['addView', 'enableFeature', 'setOAuthToken', 'setDeveloperKey', 'setAppId', 'setLocale'])
    PickerBuilder.prototype[name] = function () { return this }
  window.google = { picker: { PickerBuilder, DocsView: class {}, Feature: {} } }
  window.gapi = { load: (_, then) => then() }`

test('files chosen at Google arrive as others open them, and one that is gone is named', async ({ page, request }) => {
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  // Has to be in place before the page asks for the script. The stub's setter methods return the
  // builder so that calls can be chained, and setVisible hands the choice to the callback without
  // showing a window.
  await page.route('https://apis.google.com/js/api.js', (route) =>
    route.fulfill({ contentType: 'text/javascript', body: picker }),
  )
  await signIn(page, owner.email, '/brand/dam/files/workspace?from=google-drive')
  const dialog = page.getByRole('dialog', { name: 'Import from Google Drive' })
  const connect = dialog.getByRole('button', { name: 'Connect Google Drive' })
  // Refusing comes first to show that the dialog survives it: the same Connect button must open a
  // second popup, in which the consent is given.
  for (const answer of ['Refuse', 'Allow']) {
    const [agreeing] = await Promise.all([page.waitForEvent('popup'), connect.click()])
    await agreeing.getByRole('button', { name: answer }).click()
    if (answer === 'Refuse') await expect(dialog.getByText('You did not agree at Google Drive')).toBeVisible()
  }
  await dialog.getByRole('button', { name: 'Select from Google Drive' }).click()
  await expect(page.getByText('This file is no longer on the drive')).toBeVisible()
  // The document was chosen as "Price list" without an ending and arrives as an Excel file, so the
  // ending is added on the way.
  await expect(page.getByText('Price list.xlsx').first()).toBeVisible()
})
