import { expect as expectSoon, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

/** A change passes through several requests before it is seen, on machines that are busy. */
const expect = expectSoon.configure({ timeout: 15_000 })

test('a new deal stands first, and is edited where it is read', async ({ page }) => {
  const name = `Shelves ${crypto.randomUUID().slice(0, 8)}`
  const { email } = await newOwner(page.request, `Kiln of ${name}`)
  await signIn(page, email, '/customers/deals?new&view=table')
  const dialog = page.getByRole('dialog', { name: 'New Deal' })
  await dialog.getByLabel('Name').fill(name)
  await dialog.getByLabel('Company').fill(`Studio ${name}`)
  await page.getByRole('option', { name: /^Create/ }).click()
  await dialog.getByLabel('Value').fill('24,000')
  await dialog.getByRole('button', { name: 'Create deal' }).click()
  const row = page.getByRole('row').filter({ hasText: name })
  await expect(row).toContainText('$24,000')

  await row.getByRole('link', { name, exact: true }).click()
  await expect(
    page.getByRole('complementary', { name: 'Details' }).getByRole('link', { name: `Studio ${name}` }),
  ).toBeVisible()
  const closeDate = page.locator('dt:text-is("Close date") + dd')
  await closeDate.getByRole('button').click()
  await page.keyboard.type('2031-03-09')
  await page.keyboard.press('Tab')
  await expect(page.getByText('You changed close date: none → Mar 9, 2031')).toBeVisible()
  await closeDate.getByRole('button').click()
  await page.keyboard.type('2031-04-10')
  await page.keyboard.press('Tab')
  await expect(closeDate).toHaveText('Apr 10, 2031')
  await expect(page.locator('dt:text-is("Owner") + dd').getByRole('button')).toBeFocused()

  await page.getByRole('button', { name: 'Proposal', exact: true }).click()
  await expect(page.getByText(/stage: Lead → Proposal/)).toBeVisible()
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(page.getByRole('button', { name: 'Lead' })).toHaveAttribute('aria-current', 'step')

  // Of an old link that the list no longer fits.
  for (const place of ['page=99', 'sort=gone']) {
    await page.goto(`/customers/deals?view=table&${place}`)
    await expect(page.getByRole('row').nth(1)).toBeVisible()
    expect(page.url()).not.toContain(place)
  }
})

test('a deal moves over the board by mouse and by keys, and says why it was lost', async ({ page }) => {
  const name = `Vases ${crypto.randomUUID().slice(0, 8)}`
  await signIn(page, 'jonas', '/customers/deals?new=lead&view=board')
  const dialog = page.getByRole('dialog', { name: 'New Deal' })
  await dialog.getByLabel('Name').fill(name)
  await dialog.getByRole('button', { name: 'Create deal' }).click()
  const card = page.getByRole('link', { name })
  await card.waitFor()
  const column = (stage: string) => page.getByRole('region', { name: stage, exact: true })
  await page.getByLabel('Search deals').fill(name)
  await expect(column('Lead').getByRole('link')).toHaveCount(1)

  let writes = 0
  page.on('request', (request) => {
    if (request.url().includes('/rpc/change_records')) writes++
  })
  await card.hover()
  await page.mouse.down()
  // A hand never rests, and each movement tells the board anew where it is.
  const slot = column('Negotiation').locator('[data-slot]')
  for (let x = 60; !(await slot.isVisible()); x = x === 60 ? 70 : 60) {
    await column('Negotiation').hover({ position: { x, y: 90 } })
  }
  await page.mouse.up()
  await expect(column('Negotiation').getByRole('link')).toHaveCount(1)
  await expect(page.getByText('Deal updated')).toBeVisible()
  expect(writes).toBe(1)
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(column('Lead').getByRole('link')).toHaveCount(1)

  await card.focus()
  for (const key of ['Space', 'ArrowRight', 'Escape']) await page.keyboard.press(key)
  await expect(column('Lead').getByRole('link')).toHaveCount(1)
  for (const key of ['Space', 'ArrowRight', 'Space']) await page.keyboard.press(key)
  await expect(column('Qualified').getByRole('link')).toBeFocused()

  await page.getByRole('button', { name: `More for ${name}` }).click()
  await page.getByRole('menuitem', { name: 'Move to' }).press('ArrowRight')
  await page.getByRole('menuitem', { name: 'Lost' }).click()
  await page.getByRole('textbox', { name: 'Why was this deal lost?' }).fill('No kiln free')
  await page.keyboard.press('Enter')
  await expect(card).toBeHidden()
  await page.getByRole('radio', { name: 'Table' }).click()
  await page.getByRole('link', { name, exact: true }).click()
  await expect(page.getByRole('complementary', { name: 'Details' })).toContainText('No kiln free')
  await expect(page.getByText(/You changed stage: Lead → Lost/)).toBeVisible()
})

test('a deal moved by a colleague moves on every screen, and disturbs nobody', async ({ page, browser }) => {
  const name = `Tiles ${crypto.randomUUID().slice(0, 8)}`
  await signIn(page, 'maya', '/customers/deals?new=lead&view=board')
  const dialog = page.getByRole('dialog', { name: 'New Deal' })
  await dialog.getByLabel('Name').fill(name)
  await dialog.getByRole('button', { name: 'Create deal' }).click()
  const card = page.getByRole('link', { name })
  await card.click()

  const other = await browser.newContext()
  const colleague = await other.newPage()
  await signIn(colleague, 'jonas', '/customers/deals?view=board')
  await colleague.getByRole('link', { name }).waitFor()
  // Maya is typing meanwhile.
  const notes = page.locator('dt:text-is("Notes") + dd')
  await page.getByRole('button', { name: 'Add property' }).click()
  await page.getByRole('menuitem', { name: 'Notes' }).click()
  await notes.getByRole('textbox').focus()
  await page.keyboard.type('Ask about the')
  await colleague.getByRole('link', { name }).focus()
  for (const key of ['Space', 'ArrowRight', 'Space']) await colleague.keyboard.press(key)
  await expect(page.getByRole('button', { name: 'Qualified' })).toHaveAttribute('aria-current', 'step')
  await page.keyboard.type(' glaze')
  await page.keyboard.press('Tab')
  await expect(notes).toContainText('Ask about the glaze')
  await expect(page.getByText('Jonas Lind changed stage: Lead → Qualified')).toBeVisible()
  await other.close()
})
