/*
 * Drives the web application in a browser that behaves as the phone application would, with
 * scripts placed in the page before it starts. Events go in through `tell`, and what the page
 * asked of the phone is read back through `asked`, both by way of `window.phone`. Each test makes
 * an owner of its own, prepares the page with `asOnPhone` and then signs in, in that order,
 * because the scripts only reach documents that load after them.
 */
import { expect, type Locator, type Page, test } from '@playwright/test'
import { phoneShell } from '~/app/src/kit/phone/phoneShell'
import { newOwner } from './people'
import { signIn } from './signIn'

/** Opens pages as the phone application does, which puts its script in before they start. */
async function asOnPhone(page: Page) {
  // The height of 844 is also the number that `isClear` reckons with further down, so the two must
  // change together.
  await page.setViewportSize({ width: 390, height: 844 })
  const guard = await page.request.get('/native-guard.js')
  // Init scripts run again in each new document, so the `page.goto` calls in the tests keep
  // `window.phone` without preparing the page twice.
  await page.addInitScript(phoneShell)
  await page.addInitScript(await guard.text())
}

const asked = (page: Page, what: string) =>
  page.evaluate((name) => window.phone!.asked.filter((one) => one.what === name).map(({ given }) => given), what)
/**
 * `evaluate` passes a single argument into the page, so name and news travel together as one tuple
 * of plain data.
 */
const tell = (page: Page, event: string, news: object) =>
  page.evaluate(([name, told]) => window.phone!.tell(name, told), [event, news] as const)

test('on a phone taps and links open their page, and the back button closes a dialog before it goes back', async ({
  page,
}) => {
  const { email } = await newOwner(page.request, 'Kiln on the way')
  await asOnPhone(page)
  await signIn(page, email)
  const bottom = await page.evaluate(() => getComputedStyle(document.body).paddingBottom)
  expect(bottom, 'nothing lies under the buttons of the phone').toBe('48px')

  await tell(page, 'pushNotificationActionPerformed', { notification: { id: '1', data: { url: '/customers/deals' } } })
  await page.waitForURL(/\/customers\/deals/)
  // This address starts with two slashes, so a browser would read it as another host. It must
  // leave no trace in the history: the later step back is expected to land on the deals, right
  // before the contacts.
  await tell(page, 'appUrlOpen', { url: '//other.example/home' })
  await tell(page, 'appUrlOpen', { url: new URL('/customers/contacts', page.url()).href })
  await page.waitForURL(/\/customers\/contacts/)

  await page.keyboard.press('ControlOrMeta+k')
  const palette = page.getByRole('dialog')
  await expect(palette).toBeVisible()
  // `canGoBack` is true here as well, yet an open dialog takes the press for itself. Only the
  // second press may leave the page.
  await tell(page, 'backButton', { canGoBack: true })
  await expect(palette).toBeHidden()
  await tell(page, 'backButton', { canGoBack: true })
  await page.waitForURL(/\/customers\/deals/)
  await tell(page, 'backButton', { canGoBack: false })
  await expect.poll(() => asked(page, 'App.exitApp')).toHaveLength(1)
})

test('on a phone a shared picture opens in the editor, and another kind of file is named', async ({ page }) => {
  const { email } = await newOwner(page.request, 'Kiln of pictures')
  await asOnPhone(page)
  await signIn(page, email)
  await tell(page, 'shareReceived', { files: [{ path: '/music/song.mp3', mimeType: 'audio/mpeg', name: 'song.mp3' }] })
  await expect(page.getByText('song.mp3 is another kind of file')).toBeVisible()
  await tell(page, 'shareReceived', { files: [{ path: '/gallery/cup.png', mimeType: 'image/png', name: 'cup.png' }] })
  await page.waitForURL(/\/create\/editor\?design=/)
  await expect(page.locator('[data-element-id]').first()).toBeVisible()
})

test('on a phone menus and editors keep clear of the bars, an invoice is handed on as a file, and its changes outlive the application', async ({
  page,
}) => {
  const { email, client, workspace_id } = await newOwner(page.request, 'Kiln between bars')
  const invoice = { workspace_id, title: 'Cups', currency: 'EUR' }
  const { data } = await client.from('invoices').insert(invoice).select('id').single().throwOnError()
  await asOnPhone(page)
  await signIn(page, email)
  const isClear = async (part: Locator) => {
    // An element that is not shown has no box and counts as not clear, so polling goes on until it
    // appears. The free room runs from 32 to 796: a button at 760 with a height of 40 ends at 800
    // and fails.
    const box = await part.boundingBox()
    return box !== null && box.y >= 32 && box.y + box.height <= 844 - 48
  }
  await page.getByRole('button', { name: 'Create new' }).click()
  await expect.poll(() => isClear(page.getByRole('menu'))).toBe(true)
  await page.goto('/create/document-editor?mode=blank')
  await expect.poll(() => isClear(page.getByRole('button', { name: 'Finish editing' }))).toBe(true)
  expect(await isClear(page.getByRole('link', { name: 'Go to projects' }))).toBe(true)

  await page.goto(`/customers/invoices/${data.id}`)
  await page.getByRole('button', { name: 'Download PDF' }).click()
  // The list must hold exactly one call, so a file that is shared twice fails too.
  await expect
    .poll(() => asked(page, 'Share.share'))
    .toEqual([expect.objectContaining({ title: expect.stringMatching(/\.pdf$/) })])

  await page.goto(`/customers/invoices/${data.id}/edit`)
  const title = page.getByRole('textbox', { name: 'Title' })
  await title.fill('Cups and bowls')
  // Loading the same address again drops all that the page held in memory. Nothing was saved by a
  // button before, so the new title can only come from a kept draft, and "Start over" must bring
  // back the stored one.
  await page.goto(`/customers/invoices/${data.id}/edit`)
  await expect(title).toHaveValue('Cups and bowls')
  await page.getByRole('button', { name: 'Start over' }).click()
  await expect(title).toHaveValue('Cups')
})
