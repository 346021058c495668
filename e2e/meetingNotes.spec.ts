/*
 * Takes one recording from consent to playback, in a browser with a fake microphone. The words
 * come from a replacement for speech recognition, put into the page before its own scripts run.
 * Once started, the recording has to outlive a press on Back and a change of page until Stop, so
 * the steps between use links and history, never a fresh load. What was heard then turns up as a
 * promise to tick off.
 */
import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test.use({
  permissions: ['microphone'],
  launchOptions: {
    executablePath: process.env.CHROMIUM,
    args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
  },
})

/** In place of the browser's own: it hears the same promise again and again. */
function hearPromises() {
  // Declared inside the function because addInitScript sends the function's source to the page,
  // where nothing from this file's scope exists.
  class Recogniser {
    onresult?: (event: object) => void
    timer?: ReturnType<typeof setInterval>
    start() {
      const heard = { isFinal: true, 0: { transcript: 'I will send the price list to Nordhem by Friday.' } }
      // The handler is looked up at each tick, so one that is set after start() is still called.
      this.timer = setInterval(() => this.onresult?.({ resultIndex: 0, results: [heard] }), 500)
    }
    abort() {
      clearInterval(this.timer)
    }
  }
  Object.assign(window, { SpeechRecognition: Recogniser })
}

test('somebody new records a talk while they work on, stays when they press Back, and reads what was promised', async ({
  page,
  request,
}) => {
  test.setTimeout(90_000)
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  // Has to precede signIn: an init script reaches only the pages loaded after it was added.
  await page.addInitScript(hearPromises)
  await signIn(page, owner.email, '/home')
  await page.goto('/intelligence/live/ai-notes')
  await page.getByRole('combobox', { name: 'Country' }).click()
  await page.keyboard.type('Norw')
  await page.getByRole('option', { name: 'Norway' }).click()
  await expect(page.getByText('These rules apply to your recordings')).toContainText('GDPR')
  await page.getByRole('button', { name: 'Save', exact: true }).click()
  await expect(page.getByRole('heading', { name: 'No recordings yet' })).toBeVisible()

  await page.getByRole('button', { name: 'Record', exact: true }).click()
  await page.getByLabel('Everybody here knows that I record, and agrees').check()
  await page.getByRole('button', { name: 'Start recording' }).click()
  await expect(page.getByRole('log', { name: 'Words' })).toContainText('price list')
  await page.goBack()
  // Cancel turns down the leaving, so the recording goes on and the page stays.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click()
  await expect(page.getByRole('heading', { name: 'Meeting notes' })).toBeVisible()
  await page.getByRole('link', { name: 'Wiki' }).click()
  await expect(page).toHaveURL(/wiki/)
  // Shorter ones count as a slip of the finger.
  await expect(page.getByText('0:06')).toBeVisible()
  // At one sentence every 500 ms, six seconds bring about a dozen; below, they must still count as
  // a single promise, "1 of 1 kept".
  await page.getByRole('button', { name: 'Stop' }).click()
  await expect(page.getByText('Processing complete')).toBeVisible()

  await page.getByRole('link', { name: /^Meeting notes/ }).click()
  await page.getByRole('link', { name: /^Recording of/ }).click()
  await page.getByRole('tab', { name: /^Actions/ }).click()
  const promise = page.getByRole('listitem').filter({ hasText: 'I will send the price list' })
  await promise.getByRole('checkbox').click()
  await expect(page.getByText('1 of 1 kept')).toBeVisible()
  await page.getByRole('button', { name: 'Play', exact: true }).click()
  // Polled because sound starts some time after the press; a position past half a second shows
  // that it really runs.
  await expect
    .poll(() => page.locator('audio').evaluate((sound: HTMLAudioElement) => sound.currentTime))
    .toBeGreaterThan(0.5)
})
