import { expect, test } from '@playwright/test'
import config from '~/playwright.config'
import { newTeam } from './people'
import { signIn } from './signIn'

const { launchOptions } = config.use!
test.use({
  // Chromium has a camera and a microphone of its own.
  launchOptions: {
    ...launchOptions,
    args: [...launchOptions!.args!, '--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
  },
  permissions: ['camera', 'microphone', 'clipboard-read', 'clipboard-write'],
})

test('a post is filmed beside its script, shared, and played on another computer', async ({
  page,
  request,
  browser,
  baseURL,
}) => {
  test.slow()
  await page.context().route('https://www.instagram.com/**', (route) => route.fulfill({ body: 'A network' }))
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/create/glinto')
  await page.getByRole('button', { name: 'Skip the questions' }).click()
  await page.getByRole('button', { name: 'New post' }).click()
  const dialog = page.getByRole('dialog', { name: 'New post' })
  await dialog.getByLabel('What is it about?').fill('opening the kiln at dawn')
  await dialog.getByRole('button', { name: 'Write the post' }).click()
  await dialog.getByRole('button', { name: 'Record' }).click()

  const recorder = page.getByRole('dialog', { name: 'Opening the kiln at dawn' })
  await recorder.getByRole('button', { name: 'Record', exact: true }).click()
  await expect(recorder.getByRole('button', { name: 'Pause' })).toBeVisible()
  await page.waitForTimeout(3000)
  await recorder.getByRole('button', { name: 'Stop', exact: true }).click()
  await expect(recorder.getByRole('button', { name: 'Keep' })).toBeVisible()
  await page.goBack()
  await page.getByRole('alertdialog', { name: 'Keep this take?' }).getByRole('button', { name: 'Cancel' }).click()
  await recorder.getByRole('button', { name: 'Keep' }).click()
  await expect(page.getByText('Video ready!')).toBeVisible()

  await page.getByRole('button', { name: 'Share', exact: true }).click()
  const saved = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Instagram' }).click()
  expect((await saved).suggestedFilename()).toMatch(/\.mp4$/)
  expect(await page.evaluate(() => navigator.clipboard.readText())).toContain('Opening the kiln at dawn')
  const network = page.waitForEvent('popup')
  const stored = page.waitForResponse(
    (answer) =>
      answer.url().includes('glinto_content_suggestions') && /cloud_video/.test(answer.request().postData() ?? ''),
  )
  await page.getByRole('button', { name: 'Open Instagram' }).click()
  await expect((await network).getByText('A network')).toBeVisible()
  await expect(page.getByText('+25 XP earned')).toBeVisible()
  await stored

  const other = await browser.newContext({ baseURL, serviceWorkers: 'block' })
  const elsewhere = await other.newPage()
  await signIn(elsewhere, owner.email, '/create/glinto?tab=calendar')
  await elsewhere.getByRole('button', { name: /^Opening the kiln at dawn/ }).click()
  const film = elsewhere.getByLabel('Video of this post').locator('video')
  expect(await film.evaluate((video: HTMLVideoElement) => video.play().then(() => video.duration))).toBeGreaterThan(2)
  await other.close()
})
