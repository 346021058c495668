import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test.use({
  launchOptions: {
    executablePath: process.env.CHROMIUM,
    args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
  },
})

test('a film whose picture breaks off is kept, is not lost by closing, and is saved at the second try', async ({
  page,
}) => {
  await page.addInitScript(() => {
    window.VideoFrame = new Proxy(VideoFrame, {
      construct(Frame, values) {
        if (document.documentElement.dataset.breaks) throw new Error('No memory left for the picture')
        return Reflect.construct(Frame, values)
      },
    })
  })
  const { email } = await newOwner(page.request, 'Film kiln')
  await signIn(page, email, '/create')
  await page.getByRole('button', { name: 'Screen recording' }).click()
  await page.getByRole('button', { name: 'Start recording' }).click()
  await page.getByRole('button', { name: 'Pause' }).click()
  await page.getByRole('button', { name: 'Continue recording' }).click()
  // What is shown may lie on another page.
  await page.getByRole('link', { name: 'My Projects' }).click()
  await expect(page.getByText(/^0:(0[2-9]|[1-5]\d)$/)).toBeVisible()
  await page.evaluate(() => (document.documentElement.dataset.breaks = 'yes'))

  const result = page.getByRole('dialog', { name: 'Your recording' })
  await expect(result).toContainText('What was recorded until then is here')
  await expect
    .poll(() => result.locator('video').evaluate((video: HTMLVideoElement) => Number.isFinite(video.duration)))
    .toBe(true)

  await page.keyboard.press('Escape')
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click()
  const asked = page.waitForEvent('dialog')
  await page.evaluate(() => setTimeout(() => location.reload()))
  const question = await asked
  expect(question.type()).toBe('beforeunload')
  await question.dismiss()

  await page.route('**/storage/v1/object/assets/**', (route) => route.fulfill({ status: 500, json: {} }))
  await result.getByRole('button', { name: 'Save to Files' }).click()
  await expect(result.getByRole('alert')).toContainText('It is still here')
  await page.unrouteAll()
  await result.getByRole('button', { name: 'Save to Files' }).click()
  await page.getByRole('button', { name: 'Open', exact: true }).click()
  await expect(page.getByRole('heading', { name: /^Screen recording .*webm$/ })).toBeVisible()
})

test('a report with a film is not closed without a question', async ({ page }) => {
  test.slow()
  const { email } = await newOwner(page.request, 'Report kiln')
  await signIn(page, email, '/create')
  await page.getByRole('button', { name: 'Help', exact: true }).click()
  await page.getByText('Report or ask').click()
  await page.getByRole('button', { name: 'Record the screen' }).click()
  await page.getByRole('button', { name: 'Start recording' }).click()
  await expect(page.getByText(/^0:(0[3-9]|[1-5]\d)$/)).toBeVisible()
  await page.getByRole('button', { name: 'Stop', exact: true }).click()
  await page.getByRole('button', { name: 'Add to the message' }).click()
  const report = page.getByRole('dialog', { name: 'Report or ask' })
  await expect(report.locator('video')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(report.getByRole('alert')).toHaveText('Discard what you filled in?')
})
