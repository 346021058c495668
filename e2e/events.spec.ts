/*
 * Plays one event with three pages at once: the host's, a big screen and a guest's phone. The last
 * two share a context without the host's session, so they get in by the event's code alone, which
 * is read from the host's address. Photos must travel from phone to screen and the end of the
 * event from host to phone, without anybody reloading.
 */
import { expect, test, type Page } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

/** A red square, as a phone would take it. */
const photo = {
  name: 'party.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAEAAAABACAIAAAAlC+aJAAAAT0lEQVR42u3PQQkAAAgEsEtkDQsb0Ai+hcEKLNP1WgQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQELgvPjJEP7rcXoAAAAABJRU5ErkJggg==',
    'base64',
  ),
}

async function addPhoto(phone: Page) {
  // The wait begins before the click and is awaited after it; otherwise the file chooser could
  // open unheard. The caller must already have opened the dialog for adding photos.
  const chosen = phone.waitForEvent('filechooser')
  await phone.getByRole('button', { name: 'Choose photos' }).click()
  await (await chosen).setFiles(photo)
  await phone.getByRole('button', { name: 'Add 1 photo' }).click()
}

test('a host makes a party in a minute, a guest adds a photo without an account, and it is on the big screen at once', async ({
  page,
  browser,
  request,
}) => {
  const { email } = await newOwner(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, email, '/create/social/events')
  // The one in the header hides as soon as it is known that there are none.
  await page.getByText('No events yet').waitFor()
  await page.getByRole('button', { name: 'Create Event' }).last().click()
  await page.getByRole('button', { name: /^Personal/ }).click()
  await page.getByLabel('Name', { exact: true }).fill('Summer open house')
  await page.getByRole('button', { name: 'Create event' }).click()
  await expect(page.getByRole('heading', { name: 'Summer open house' }).first()).toBeVisible()
  // The code is the last part of the path; a path ending in /7KQ2XF gives 7KQ2XF, and a query
  // after it is left out.
  const code = new URL(page.url()).pathname.split('/').at(-1) ?? ''

  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const screen = await context.newPage()
  // The wall is opened before there is a photo, so the photo later has to reach a page that is
  // already showing.
  await screen.goto(`/p/e/${code}?screen=wall`)
  await expect(screen.getByText('Scan it and add the first photo')).toBeVisible()

  const phone = await context.newPage()
  await phone.goto('/p/e')
  // Three characters where six are needed, to see the explanation. The real code is then typed in
  // lower case, which has to be accepted too.
  await phone.getByLabel('Code').fill('7KQ')
  await phone.getByRole('button', { name: 'Join' }).click()
  await expect(phone.getByText('A code has six letters and digits, like 7KQ2XF')).toBeVisible()
  await phone.getByLabel('Code').fill(code.toLowerCase())
  await phone.getByRole('button', { name: 'Join' }).click()
  await phone.getByRole('button', { name: 'Add photos' }).click()
  await phone.getByLabel('Your name').fill('Ingrid')
  await phone.getByRole('button', { name: 'Continue' }).click()
  await addPhoto(phone)
  await expect(phone.getByRole('button', { name: 'Photo by Ingrid' })).toBeVisible()
  await expect(screen.getByText('Ingrid')).toBeVisible({ timeout: 5000 })

  // What is added without a connection goes out later, also after the page was closed. Its guest sees that, wherever they were.
  await phone.getByRole('tab', { name: 'Guestbook' }).click()
  // Cuts off the whole context, the big screen included, while the host's page stays connected.
  await context.setOffline(true)
  await phone.getByRole('button', { name: 'Add photos' }).click()
  // No name is filled in this time: the phone still knows its guest from the first photo.
  await addPhoto(phone)
  await expect(phone.getByTitle('It is sent as soon as there is a connection')).toBeVisible()
  await context.setOffline(false)
  // One photo from before and the one that waited; the long limit leaves time for the connection
  // to be noticed and the upload to finish.
  await expect(phone.getByRole('button', { name: 'Photo by Ingrid' })).toHaveCount(2, { timeout: 30_000 })

  await page.getByRole('button', { name: 'More', exact: true }).click()
  await page.getByRole('menuitem', { name: 'End event' }).click()
  // The menu item only opens a confirmation, and this button of the same name ends the event.
  await page.getByRole('button', { name: 'End event' }).click()
  await expect(phone.getByText('This event has ended')).toBeVisible({ timeout: 15_000 })
  // This context was opened by hand, so the test closes it itself, unlike the one behind the page
  // fixture.
  await context.close()
})
