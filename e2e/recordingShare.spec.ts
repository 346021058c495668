/*
 * Sends a note-taker to a meeting and stops it, then shares a recording in two ways: with people
 * by their addresses, and by a link with a password. The link is read from the member's page and
 * opened in a separate context that has no session.
 */
import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('somebody sends the note-taker, and shares a recording with people and by a link that asks for its password', async ({
  page,
  browser,
}) => {
  // The test covers several flows in a row and gets 90 seconds for them.
  test.setTimeout(90_000)
  await signIn(page, 'maya', '/intelligence/live/overview')
  await page.getByRole('textbox', { name: 'Send the note-taker' }).fill('zoom.us/j/kiln')
  await page.getByRole('button', { name: 'Send', exact: true }).click()
  const bots = page.getByRole('region', { name: 'Note-takers' })
  await expect(bots.getByText('Joining')).toBeVisible()
  await bots.getByRole('button', { name: 'Stop' }).click()
  await expect(bots).toBeHidden()

  await page.getByRole('link', { name: /^Packaging samples/ }).click()
  await page.getByRole('button', { name: 'Share', exact: true }).click()
  const field = page.getByRole('combobox', { name: /^Invite people/ })
  // A real paste event is sent because filling the field would not trigger the handling of pasted
  // text. The three addresses are divided by a line break and a semicolon.
  await field.evaluate((element) => {
    const clipboardData = new DataTransfer()
    clipboardData.setData('text', 'jonas@halden.example\ningrid@nordhem.example; wrong@nordhem')
    element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  })
  await expect(page.getByRole('button', { name: 'Remove Jonas Lind' })).toBeVisible()
  // The address without a full domain is not accepted and stays in the field to be corrected.
  await expect(field).toHaveValue('wrong@nordhem')
  await field.fill('henrik@nordhem.example')
  await field.press('Enter')
  await page.getByRole('dialog').getByRole('button', { name: 'Share', exact: true }).click()
  // Two pasted addresses and the one typed afterwards make three.
  await expect(page.getByText('Shared with 3 recipients')).toBeVisible()

  await page.getByRole('tab', { name: 'Link' }).click()
  await page.getByRole('button', { name: 'New link' }).click()
  await page.getByLabel('Who is it for?').fill('Press')
  await page.getByLabel('Password', { exact: true }).fill('kiln')
  await page.getByRole('button', { name: 'Create link' }).click()
  const address = page.getByRole('listitem').filter({ hasText: 'Press' }).getByLabel('Address of the link')
  await expect(address).toHaveValue(/\/p\/recording\/.+/)

  const visitor = await (await browser.newContext()).newPage()
  await visitor.goto(await address.inputValue())
  const open = async (password: string) => {
    await visitor.getByLabel('Password', { exact: true }).fill(password)
    await visitor.getByRole('button', { name: 'Open' }).click()
  }
  // The wrong password comes first, and the form must still accept the right one after it.
  await open('clay')
  await expect(visitor.getByText('Incorrect password')).toBeVisible()
  await open('kiln')
  await expect(visitor.getByRole('heading', { name: 'Packaging samples' })).toBeVisible()
})
