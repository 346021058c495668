import { expect, test, type Page } from '@playwright/test'
import config from '~/playwright.config'
import { newTeam } from './people'
import { signIn } from './signIn'

const { launchOptions } = config.use!
test.use({
  // Chromium has a camera of its own, and a microphone that hears a short tone each second.
  launchOptions: {
    ...launchOptions,
    args: [...launchOptions!.args!, '--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
  },
  permissions: ['camera', 'microphone'],
})

const headline = 'Opening the kiln at dawn'

async function film(page: Page) {
  await page.getByRole('button', { name: 'Skip the questions' }).click()
  await page.getByRole('button', { name: 'New post' }).click()
  const dialog = page.getByRole('dialog', { name: 'New post' })
  await dialog.getByLabel('What is it about?').fill('opening the kiln at dawn')
  await dialog.getByRole('button', { name: 'Write the post' }).click()
  await dialog.getByRole('button', { name: 'Record' }).click()
  const recorder = page.getByRole('dialog', { name: headline })
  await recorder.getByRole('button', { name: 'Record', exact: true }).click()
  await expect(recorder.getByRole('button', { name: 'Pause' })).toBeVisible()
  await page.waitForTimeout(4000)
  await recorder.getByRole('button', { name: 'Stop', exact: true }).click()
  await recorder.getByRole('button', { name: 'Keep' }).click()
}

/** How loud a film in view is at its loudest, and how long it lasts. */
const soundOf = (page: Page) =>
  page.getByLabel('Video of this post').evaluate(async (video: HTMLVideoElement) => {
    const content = await (await fetch(video.src)).arrayBuffer()
    const sound = await new OfflineAudioContext(1, 1, 48_000).decodeAudioData(content)
    return {
      peak: sound.getChannelData(0).reduce((most, value) => Math.max(most, value), 0),
      seconds: sound.duration,
    }
  })

test('words are typed, corrected, bleeped, saved, found again, and burned into the film with its sound', async ({
  page,
  request,
}) => {
  test.slow()
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/create/glinto')
  await film(page)
  const before = await soundOf(page)

  const open = () => page.getByRole('button', { name: 'Captions', exact: true }).click()
  const editor = page.getByRole('dialog', { name: headline })
  const words = editor.getByRole('toolbar', { name: 'Words of the video' })
  const lines = editor.getByRole('list', { name: 'Lines' })
  await open()
  await editor.getByLabel('Type the words').fill('Mari opens the glace.')
  await editor.getByRole('button', { name: 'Use these words' }).click()
  await words.getByRole('button', { name: 'glace.', exact: true }).dblclick()
  await editor.getByRole('textbox', { name: 'Word' }).fill('glaze.')
  await page.keyboard.press('Enter')
  await expect(lines).toContainText('Mari opens the glaze.')
  await editor.getByRole('button', { name: 'Add a word' }).click()
  await page.keyboard.type('Look!')
  await page.keyboard.press('Enter')
  await expect(lines).toContainText('Look!')

  await editor.getByRole('button', { name: 'Bleep and blur' }).click()
  await words.getByRole('button', { name: 'Mari', exact: true }).click()
  await editor.getByRole('button', { name: 'Add field' }).click()
  await editor.getByRole('button', { name: 'Apply' }).click()
  await expect(page.getByText('1 word(s) bleeped, 1 region(s) blurred')).toBeVisible({ timeout: 60_000 })
  await expect(lines).toContainText('M*** opens')
  await editor.getByRole('button', { name: 'Save for later' }).click()
  await expect(page.getByText('Captions saved! They will be burned on export.')).toBeVisible()

  await page.reload()
  await open()
  await expect(lines).toContainText('M*** opens the glaze.')
  await editor.getByRole('button', { name: 'Burn captions' }).click()
  await expect(page.getByRole('button', { name: 'Share', exact: true })).toBeVisible({ timeout: 90_000 })
  const burnt = await soundOf(page)
  expect(burnt.peak).toBeGreaterThan(0.1)
  expect(Math.abs(burnt.seconds - before.seconds)).toBeLessThan(0.3)
})
