/*
 * Follows one carousel post from its first idea to its deletion. The owner sets a word for
 * captions, makes the post from two photos drawn in the browser, and rearranges and labels them. A
 * second browser context then stands for another computer: it continues the draft, downloads the
 * images and deletes the post, after which the address of an image must stop answering. At the end
 * a plain member is shown that team activity is for admins.
 */
import { expect, test, type Page } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

/** Photos of different shapes, each in a colour of its own. */
const photosOf = (page: Page, colors: string[]) =>
  page.evaluate(
    (wanted) =>
      Promise.all(
        wanted.map(async (color, index) => {
          // The width grows with the index: the first photo is 1200 × 1500 and upright, the second
          // 1800 × 1500 and lying.
          const canvas = new OffscreenCanvas(1200 + 600 * index, 1500)
          const context = canvas.getContext('2d')!
          context.fillStyle = color
          context.fillRect(0, 0, canvas.width, canvas.height)
          const file = await canvas.convertToBlob({ type: 'image/jpeg' })
          // What leaves `evaluate` is serialized, so the bytes go out as a plain list of numbers
          // and are made into a `Buffer` again by the test.
          return Array.from(new Uint8Array(await file.arrayBuffer()))
        }),
      ),
    colors,
  )

test('a carousel is made of photos, gone on with on another computer, and deleted with all its files', async ({
  page,
  request,
  browser,
  baseURL,
}) => {
  // Gives the test three times the usual limit, as it goes through two browser contexts and waits
  // for files to vanish.
  test.slow()
  const { owner, member } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/create/glinto')
  await page.getByRole('button', { name: 'Skip the questions' }).click()
  await expect(page.getByRole('tab', { name: 'Today' })).toBeVisible()

  // Each new caption follows what the workspace wants.
  await page.goto('/create/glinto?tab=me&page=team')
  // The word is typed without its sign and must appear as `#haldenceramics` in the caption later
  // on.
  await page.getByLabel('Always').fill('haldenceramics')
  await page.getByLabel('Always').press('Enter')
  await page.getByRole('button', { name: 'Save changes' }).click()
  await expect(page.getByRole('button', { name: 'Save changes' })).toBeHidden()

  await page.getByRole('button', { name: 'New post' }).click()
  const dialog = page.getByRole('dialog', { name: 'New post' })
  await dialog.getByLabel('What is it about?').fill('two glazes on one mug')
  await dialog.getByText('Carousel', { exact: true }).click()
  await dialog.getByRole('button', { name: 'Write the post' }).click()
  await dialog.getByRole('button', { name: 'Make images' }).click()
  const photos = await photosOf(page, ['#31558c', '#b9563a'])
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Add images' }).click()
  const files = photos.map((bytes) => ({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(bytes) }))
  await (await chooser).setFiles(files)
  // Sorting by keyboard: the first Space picks the image up, the arrow moves it one place, and the
  // second Space puts it down.
  await page.getByRole('button', { name: 'Move Image 1', exact: true }).press('Space')
  await page.keyboard.press('ArrowRight')
  await page.keyboard.press('Space')
  await page.getByRole('button', { name: 'Next' }).click()
  await page.getByLabel('Text on this image').fill('Cobalt, after nine hours of fire')
  await page.getByRole('button', { name: 'Move' }).click()
  await page.getByRole('button', { name: 'top left' }).click()
  // The other context shares nothing with this page, so it can only continue what has been stored
  // by now.
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()

  const other = await browser.newContext({ baseURL, serviceWorkers: 'block' })
  const elsewhere = await other.newPage()
  await signIn(elsewhere, owner.email, '/create/glinto?tab=history')
  await elsewhere.getByRole('button', { name: 'Drafts 1' }).click()
  await elsewhere.getByRole('button', { name: /^Two glazes on one mug/ }).click()
  await elsewhere.getByRole('button', { name: 'Continue' }).click()
  for (const step of ['Text', 'Logo', 'Caption']) {
    await elsewhere.getByRole('button', { name: 'Next' }).click()
    await expect(elsewhere.getByText(step, { exact: true }).first()).toBeVisible()
  }
  await expect(elsewhere.getByText('#haldenceramics')).toBeVisible()
  const saved: string[] = []
  // One click brings two files, so a listener collects them all. It must be in place before the
  // click.
  elsewhere.on('download', (file) => saved.push(file.suggestedFilename()))
  await elsewhere.getByRole('button', { name: 'Download' }).click()
  await expect(elsewhere.getByText('Downloaded 2 images!')).toBeVisible()
  // The name is the title with hyphens for spaces, cut after 20 characters, which is why "mug"
  // loses its last letter.
  expect(saved).toEqual(['Two-glazes-on-one-mu-slide-1.jpg', 'Two-glazes-on-one-mu-slide-2.jpg'])

  await elsewhere.goBack()
  await elsewhere.getByRole('button', { name: /^Two glazes on one mug/ }).click()
  const picture = elsewhere.getByRole('img', { name: 'Image 1' })
  // The address is noted before the deletion, because the picture that carries it goes away with
  // the post.
  const address = (await picture.getAttribute('src'))!
  // The file must answer now, or the failing request after the deletion would prove nothing.
  expect((await elsewhere.request.get(address)).ok()).toBe(true)
  await elsewhere.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await elsewhere.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click()
  await expect(elsewhere.getByText('Removed from history')).toBeVisible()
  // The file may disappear later than the entry in the history, so it is asked for again until it
  // fails, for up to 30 seconds.
  await expect.poll(async () => (await elsewhere.request.get(address)).ok(), { timeout: 30_000 }).toBe(false)

  await signIn(elsewhere, member.email, '/create/glinto/team')
  await expect(elsewhere.getByText('Only workspace admins can view team activity.')).toBeVisible()
  await other.close()
})
