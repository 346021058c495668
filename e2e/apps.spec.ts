/*
 * Switches an app off and on in the administrator's browser while a member of the same new team
 * watches in another. The member's page is opened once and not reloaded, so its tiles and areas
 * must follow the messages that come over the websocket. In between, the member asks for the app
 * and the administrator finds the request.
 */
import { expect, test, type Page } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

/** Until the page hears of switched apps. */
async function hearsOfApps(page: Page): Promise<void> {
  // Waits for the next websocket to open, so the call has to begin before the page loads. One that
  // is open already would be missed.
  const socket = await page.waitForEvent('websocket')
  await socket.waitForEvent('framereceived', ({ payload }) => String(payload).includes('workspace-access'))
}

test('an app that an administrator switches off vanishes at once, can be asked for, and comes back', async ({
  page,
  browser,
  request,
}) => {
  // Triples the time limit, as two people sign in and many steps follow.
  test.slow()
  const { owner, member } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const other = await (await browser.newContext()).newPage()
  // The listener stands first, so it is waiting before the member's sign-in opens the socket.
  await Promise.all([
    hearsOfApps(other),
    signIn(page, owner.email, '/settings/navigation?section=apps'),
    signIn(other, member.email, '/home'),
  ])
  const apps = other.getByRole('navigation', { name: 'Apps' })
  const tile = apps.getByRole('link', { name: 'Contacts' })
  const area = other.getByRole('navigation', { name: 'Areas' }).getByRole('link', { name: 'Customers' })
  await expect(tile).toBeVisible({ timeout: 15_000 })
  // Kept to compare at the end: the area must lead to the same place after the app returns.
  const start = String(await area.getAttribute('href'))

  const crm = page.getByRole('switch', { name: 'CRM' })
  await crm.click()
  await expect(crm).not.toBeChecked()
  await expect(tile).toBeHidden()
  // Nothing else is used there so far.
  await expect(area).toBeHidden()
  await apps.getByRole('button', { name: 'All apps' }).click()
  await other.getByRole('menuitem', { name: /CRM/ }).click()
  await other.getByLabel('What do you need it for?').fill('Guests of the fair')
  await other.getByRole('button', { name: 'Ask for it' }).click()
  await expect(other.getByText('Your administrators have been notified')).toBeVisible()

  await page.goto('/customers/contacts')
  await page.getByRole('button', { name: 'Switch on' }).click()
  // The button on the app's page brings the administrator to the switch, which is still off. The
  // app comes back with the click on the switch itself further down.
  await expect(crm).not.toBeChecked()
  await page.getByRole('button', { name: 'Catch Up' }).click()
  await page.getByText('Bo Vik asks for CRM').click()
  await expect(page.getByText('Bo Vik asks for it: Guests of the fair')).toBeVisible()
  await crm.click()
  await expect(crm).toBeChecked()
  await expect(tile).toBeVisible()
  await expect(area).toHaveAttribute('href', start)
})
