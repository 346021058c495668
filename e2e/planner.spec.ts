/*
 * Plans posts in the content planner and checks how they turn out for different accounts and time
 * zones. The first test writes one text for several accounts and finds a separate entry for each
 * network among the posts without a day. The second has the same person open one post in two
 * places at once, so that a change made in Tokyo must reach the page that stayed open. The tests
 * use different months.
 */
import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('one text becomes a post for each account, and says how much room their networks leave', async ({ page }) => {
  await signIn(page, 'priya', '/create/content-planner?month=2099-06&view=list')
  await page.getByRole('button', { name: 'New', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Post', exact: true }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('textbox', { name: /^Text/ }).fill('Two kilns')
  await dialog.getByRole('combobox', { name: 'Accounts' }).click()
  for (const account of await page.getByRole('option', { selected: false }).all()) await account.click()
  await page.keyboard.press('Escape')
  // Instagram allows 2,200 characters, and "Two kilns" takes 9 of them, which leaves 2,191.
  await expect(dialog.getByText(/^Characters left: .*Instagram 2,191/)).toBeVisible()
  // Instagram takes no post without an image, now or later.
  await dialog.getByRole('button', { name: 'Publish now' }).click()
  await expect(dialog.getByText('Instagram doesn’t take posts without an image')).toBeVisible()
  // The missing image prevents publishing, but the post can still be saved. As it was given no
  // day, it goes to the tray.
  await dialog.getByRole('button', { name: 'Save post' }).click()
  await expect(dialog).toBeHidden()
  const tray = page.getByRole('complementary', { name: 'Without a day' })
  await expect(tray.getByRole('button', { name: /^Two kilns.*Instagram/ })).toBeVisible()
  await expect(tray.getByRole('button', { name: /^Two kilns.*LinkedIn/ })).toBeVisible()
})

test('a planned post keeps its hour in every place, and moves by its menu', async ({ page, browser }) => {
  const month = '/create/content-planner?month=2099-05&view=list'
  await signIn(page, 'priya', month)
  await page.getByRole('button', { name: 'New', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Post', exact: true }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('textbox', { name: /^Text/ }).fill('Open on Thursday')
  await dialog.getByLabel('Day', { exact: true }).fill('2099-05-14')
  await dialog.getByLabel('Time', { exact: true }).fill('09:00')
  await dialog.getByRole('button', { name: 'Save post' }).click()
  await expect(dialog).toBeHidden()

  const tokyo = await browser.newPage({ timezoneId: 'Asia/Tokyo' })
  await signIn(tokyo, 'priya', month)
  await tokyo
    .getByRole('button', { name: /Open on Thursday/ })
    .first()
    .click()
  const there = tokyo.getByRole('dialog')
  // Tokyo is nine hours ahead of UTC. 09:00 on the first page becomes 16:00 there, seven hours
  // later, so the first page runs on a clock two hours ahead of UTC in May.
  await expect(there.getByLabel('Time', { exact: true })).toHaveValue('16:00')
  await there.getByRole('textbox', { name: /^Text/ }).fill('Open on Thursday, from Tokyo')
  await there.getByRole('button', { name: 'Save post' }).click()
  await expect(there).toBeHidden()
  await tokyo.close()

  // It has heard of the change.
  const post = page.getByRole('region', { name: '2099-05-14' }).getByText('from Tokyo')
  await post.click()
  await expect(dialog.getByLabel('Time', { exact: true })).toHaveValue('09:00')
  await page.keyboard.press('Escape')
  // The name of the button may hold "More" before or after the text of the post, so both orders
  // are accepted.
  await page.getByRole('button', { name: /More.*from Tokyo|from Tokyo.*More/ }).click()
  await page.getByRole('menuitem', { name: 'One week later' }).click()
  // Seven days after the 14th is the 21st, and the hour must not move with the day.
  await expect(page.getByRole('region', { name: '2099-05-21' })).toContainText('09:00')
})
