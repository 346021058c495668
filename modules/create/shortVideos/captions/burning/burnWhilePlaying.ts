import type { CaptionData } from '~/modules/create/shortVideos/captions/captionData'
import { cuesOf, momentOf } from '~/modules/create/shortVideos/captions/cues'
import { drawCaption } from '~/modules/create/shortVideos/captions/drawCaption'
import { drawPicture, drawSparks } from '~/modules/create/shortVideos/captions/drawFrame'
import { asOnPage } from '~/shared/fonts/asOnPage'
import { fixWebmDuration } from '~/shared/recording/fixWebmDuration'
import { translations } from '~/packages/core/translations'
import { closeToast, showToast } from '~/shared/ui/showToast'
import type { BurnOrder } from './burnMessages'

const tag = '[canvasCaptions]'
const loadLimit = 20_000
const seekLimit = 500
const usualSize = { width: 1080, height: 1920 }
const toastId = 'burning-waits'

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))
const once = (target: EventTarget, name: string) =>
  new Promise<void>((resolve) => target.addEventListener(name, () => resolve(), { once: true }))

type Sound = { context: AudioContext; track: MediaStreamTrack; bleep: (isOn: boolean) => void }

/** Leads the sound of a film to the recording, and a tone over what nobody may hear. Nothing of it reaches the speakers. */
async function captureSound(video: HTMLVideoElement): Promise<Sound | undefined> {
  try {
    const context = new AudioContext()
    if (context.state === 'suspended') void context.resume()
    // oxlint-disable-next-line no-await-in-loop -- it looks again every tenth of a second
    for (let tries = 0; tries < 10 && context.state !== 'running'; tries++) await wait(100)
    await new Promise(requestAnimationFrame)
    const destination = context.createMediaStreamDestination()
    const [voice, tone, silence] = [context.createGain(), context.createGain(), context.createGain()]
    const oscillator = new OscillatorNode(context, { frequency: 1000 })
    tone.gain.value = 0
    silence.gain.value = 0
    // With a volume of 0 the recording would be silent as well.
    Object.assign(video, { muted: false, volume: 1 })
    const source = context.createMediaElementSource(video)
    source.connect(voice).connect(destination)
    source.connect(silence).connect(context.destination)
    oscillator.connect(tone).connect(destination)
    oscillator.start()
    const [track] = destination.stream.getAudioTracks()
    if (!track) {
      console.warn(`${tag} No audio tracks in destination stream`)
      return undefined
    }
    const bleep = (isOn: boolean) => {
      voice.gain.setTargetAtTime(isOn ? 0 : 1, context.currentTime, 0.003)
      tone.gain.setTargetAtTime(isOn ? 0.25 : 0, context.currentTime, 0.01)
    }
    return { context, track, bleep }
  } catch (error) {
    console.warn(`${tag} Audio capture setup failed:`, error)
    return undefined
  }
}

async function loadFilm(film: Blob): Promise<{ video: HTMLVideoElement; forget: () => void }> {
  const url = URL.createObjectURL(film)
  const video = Object.assign(document.createElement('video'), { playsInline: true, muted: true, preload: 'auto' })
  const failed = once(video, 'error').then(() => Promise.reject(new Error('This film can’t be played here')))
  const late = wait(loadLimit).then(() => Promise.reject(new Error('The film did not load in time')))
  const loaded = once(video, 'loadedmetadata')
  video.src = url
  const forget = () => {
    video.pause()
    video.removeAttribute('src')
    URL.revokeObjectURL(url)
  }
  try {
    await Promise.race([loaded, failed, late])
    fixWebmDuration(video)
    return { video, forget }
  } catch (error) {
    forget()
    throw error
  }
}

async function seekToStart(video: HTMLVideoElement): Promise<void> {
  const sought = once(video, 'seeked').then(() => true)
  video.currentTime = 0
  if (!(await Promise.race([sought, wait(seekLimit).then(() => false)]))) console.debug(`${tag} Fallback start`)
}

/** A hidden tab draws no frames: film, sound and recording wait together until it is seen again. */
function waitWhileHidden(video: HTMLVideoElement, recorder: MediaRecorder, sound: Sound | undefined): () => void {
  const follow = () => {
    if (recorder.state === 'inactive') return
    if (document.hidden) {
      video.pause()
      recorder.pause()
      void sound?.context.suspend()
      const title = translations.t('glinto:captions.waits', 'The captions wait until you are back in this tab')
      showToast({ id: toastId, kind: 'info', title, duration: 3_600_000 })
    } else {
      closeToast(toastId)
      void sound?.context.resume()
      recorder.resume()
      void video.play()
    }
  }
  document.addEventListener('visibilitychange', follow)
  return () => {
    document.removeEventListener('visibilitychange', follow)
    closeToast(toastId)
  }
}

/** For browsers that can't write films themselves: plays the film once, and records what is drawn meanwhile. */
export async function burnWhilePlaying(
  { film, bleeps, blurRegions, zoomKeyframes, hasCaptions }: BurnOrder,
  data: CaptionData,
  onProgress: (ratio: number) => void,
  signal?: AbortSignal,
): Promise<Blob> {
  const { video, forget } = await loadFilm(film)
  const canvas = Object.assign(document.createElement('canvas'), {
    width: video.videoWidth || usualSize.width,
    height: video.videoHeight || usualSize.height,
  })
  const context = canvas.getContext('2d')
  const sound = await captureSound(video)
  let stopWaiting = () => {}
  try {
    if (!context) throw new Error('This browser can’t draw films')
    // Nobody may hear what was bleeped, not even where the browser gives no sound to change.
    if (!sound && bleeps.length > 0) throw new Error('This browser can’t change the sound of films')
    await seekToStart(video)
    const cues = cuesOf(data)
    const stream = canvas.captureStream(30)
    if (sound) stream.addTrack(sound.track)
    const recorder = new MediaRecorder(stream, { videoBitsPerSecond: 8_000_000 })
    const pieces: Blob[] = []
    recorder.addEventListener('dataavailable', ({ data: piece }) => pieces.push(piece))
    const stopped = once(recorder, 'stop')
    const draw = () => {
      const time = video.currentTime
      const drawFilm = () => context.drawImage(video, 0, 0, canvas.width, canvas.height)
      drawPicture(context, canvas, drawFilm, { blurRegions, zoomKeyframes }, time)
      // A frame ahead, as the sound goes on between two of them.
      sound?.bleep(bleeps.some(({ start, end }) => time >= start - 0.05 && time <= end))
      const moment = hasCaptions ? momentOf(cues, time, data.captionOffset) : undefined
      if (moment) {
        const spot = asOnPage(canvas, () => drawCaption(context, canvas, moment, data.style))
        drawSparks(context, data.style.effect, spot, time)
      }
      if (Number.isFinite(video.duration)) onProgress(Math.min(1, time / video.duration))
      if (video.ended || signal?.aborted) recorder.stop()
      else requestAnimationFrame(draw)
    }
    recorder.start(1000)
    stopWaiting = waitWhileHidden(video, recorder, sound)
    await video.play()
    draw()
    await stopped
    signal?.throwIfAborted()
    return new Blob(pieces, { type: recorder.mimeType.split(';')[0] })
  } finally {
    stopWaiting()
    forget()
    void sound?.context.close()
  }
}
