/*
 * Lets an owner and a guest meet in two separate browser contexts and checks that picture and
 * sound cross between them. The same probe runs inside either page and is polled, as a connection
 * takes a while to stand. It is asked again after whatever might break the connection: the guest's
 * reload and the owner's move to a small window. Muting and leaving are then judged from the
 * guest's side.
 */
import { expect, type Page, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test.use({
  permissions: ['camera', 'microphone'],
  launchOptions: {
    executablePath: process.env.CHROMIUM,
    args: [
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      '--allow-loopback-in-peer-connection',
      '--autoplay-policy=no-user-gesture-required',
    ],
  },
})

/** Whether the picture of somebody moves, and whether anything is heard of them. */
const isSeenAndHeard = (page: Page) =>
  page.evaluate(async () => {
    // False until both the film and the sound are there, which lets expect.poll simply ask again.
    const element = document.querySelector<HTMLAudioElement>('[data-zorvex-meeting-audio]')
    // A class with -scale-x marks a mirrored picture; the first video without it is taken as that
    // of the other person.
    const film = [...document.querySelectorAll('video')].find(({ className }) => !className.includes('-scale-x'))
    if (!film || !(element?.srcObject instanceof MediaStream)) return false
    const audio = new AudioContext()
    const analyser = audio.createAnalyser()
    audio.createMediaStreamSource(element.srcObject).connect(analyser)
    const before = film.getVideoPlaybackQuality().totalVideoFrames
    let loudest = 0
    // Forty looks 50 ms apart listen for about two seconds, so a pause between two sounds does not
    // pass for silence.
    for (let look = 0; look < 40; look++) {
      await new Promise((resolve) => setTimeout(resolve, 50))
      const heard = new Uint8Array(analyser.frequencyBinCount)
      analyser.getByteFrequencyData(heard)
      loudest = Math.max(loudest, ...heard)
    }
    // Each poll opens an audio context of its own, and a page can hold only so many.
    await audio.close()
    // Frames must have been added during those two seconds, so a frozen picture fails. Loudness
    // runs from 0 to 255, and a peak of 50 or less counts as silence.
    return film.getVideoPlaybackQuality().totalVideoFrames > before && loudest > 50
  })

test('two people meet from the chat, let in a guest, and go on talking on another page', async ({
  page,
  browser,
  request,
}) => {
  test.slow()
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/chat')
  await page.getByRole('button', { name: 'Meet now' }).click()
  await page.getByRole('button', { name: 'Join', exact: true }).click()
  await expect(page.getByRole('button', { name: 'Leave' })).toBeVisible()

  // A context of its own shares no session with the owner, so this visitor has to ask to be let
  // in.
  const guest = await (await browser.newContext({ permissions: ['camera', 'microphone'] })).newPage()
  await guest.goto(page.url())
  await guest.getByLabel('Your name').fill('Henrik Dahl')
  await guest.getByRole('button', { name: 'Ask to join' }).click()
  await page.getByRole('button', { name: /^Participants/ }).click()
  await page.getByRole('button', { name: 'Admit Henrik Dahl' }).click()
  await expect.poll(() => isSeenAndHeard(guest)).toBe(true)
  await expect.poll(() => isSeenAndHeard(page)).toBe(true)
  // Whoever loads the page anew has not lost their seat.
  await guest.reload()
  await expect.poll(() => isSeenAndHeard(guest)).toBe(true)

  await page.getByRole('button', { name: 'Continue in a small window' }).click()
  await expect(page.getByRole('button', { name: 'Back to the meeting' }).first()).toBeVisible()
  // Asked of the guest: the owner's picture and voice must still arrive although the owner has
  // left the full view.
  await expect.poll(() => isSeenAndHeard(guest)).toBe(true)
  await page.getByRole('button', { name: 'Mute' }).click()
  await expect(guest.getByLabel('Muted')).toBeVisible()
  await page.getByRole('button', { name: 'Leave' }).click()
  await expect(guest.getByText('Henrik Dahl').or(guest.getByText('You', { exact: true }))).toBeVisible()
  // The mark has to go together with the person who was muted.
  await expect(guest.getByLabel('Muted')).toBeHidden()
})
