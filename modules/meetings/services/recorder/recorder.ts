/*
 * Runs one recording at a time for this tab. Starting it opens the microphone, or takes a
 * meeting's stream, and only then fills the shared recorder state and sets off the followers that
 * write down words, find action items and keep a copy. Pausing and resuming change both the media
 * and the state. However the media ends, its end arrives in `finishRecording`, which ends the
 * followers, empties the state and hands everything known to `saveRecording`.
 */
import { followActionItems } from '~/modules/meetings/services/words/itemExtractor'
import { canListen, listen } from '~/modules/meetings/services/words/speechFeed'
import { mergeActionItems } from '~/packages/core/meetings/mergeActionItems'
import type { SpeakerTurn } from '~/packages/core/meetings/recording'
import { translations } from '~/packages/core/translations'
import { startFilming } from '~/shared/recording/filming'
import { holdRecording } from '~/shared/recording/holdRecording'
import { keptRecordings } from '~/shared/recording/keptRecordings'
import { playStartTone } from '~/shared/recording/playStartTone'
import { type FilmEnd, type Filming, recordSound } from '~/shared/recording/recordStream'
import { showToast } from '~/shared/ui/showToast'
import {
  changeAbout,
  changeRecorder,
  currentRecorder,
  elapsedOf,
  type RecordingAbout,
  type RecordingWish,
} from './recorderState'
import { saveRecording } from './saveRecording'
import { followSegments } from './sessionSegments'

/** What can be recorded at most, as much as is stored. */
const largest = 2000 * 1024 ** 2

/**
 * `ends` holds one function for each follower; `finishRecording` calls them in the order they were
 * added.
 */
type Running = { media: Filming; ends: (() => void)[] }
let running: Running | undefined

/** Where in the recording something is said now, in seconds. */
const place = () => {
  // Pauses do not count: started at 0 s and paused from 10 s to 15 s, the place at 20 s is 15.
  // During an open pause it stands still.
  const { about } = currentRecorder()
  return about ? elapsedOf(about) / 1000 : 0
}

/**
 * Blank text is dropped, and without a recording nothing happens. The list is copied, not pushed
 * to, so whoever compares the old state with the new one sees the change.
 */
export function addPiece(piece: SpeakerTurn): void {
  const { about } = currentRecorder()
  if (about && piece.text.trim()) changeAbout({ pieces: [...about.pieces, piece] })
}

/** Writes down what the microphone hears, sentence by sentence. Answers how to end it. */
function followWords(track: MediaStreamTrack, speaker: string): () => void {
  // The caller gets a function to call at the end in either case, so it needs no case for browsers
  // that cannot listen.
  if (!canListen()) return () => undefined
  let began: number | undefined
  changeRecorder({ hasWords: true })
  return listen({
    track,
    language: document.documentElement.lang || navigator.language,
    onWords({ text, isFinal }) {
      // What is heard during a pause must not get into the text.
      if (currentRecorder().phase !== 'recording') return
      // The first guess at a sentence sets its start, and later guesses leave it. A sentence first
      // guessed at 12 s and certain at 15 s becomes a piece from 12 to 15; then `began` is cleared
      // for the next one.
      began ??= place()
      changeRecorder({ partial: isFinal ? '' : text })
      if (!isFinal) return
      addPiece({ speaker, text, start: began, end: place() })
      began = undefined
    },
    onEnd: () => changeRecorder({ hasWords: false, partial: '' }),
  })
}

const followPromises = () =>
  followActionItems({
    // Read from the state at each call, so the text includes pieces added since the follower
    // began.
    getText: () => (currentRecorder().about?.pieces ?? []).map(({ speaker, text }) => `${speaker}: ${text}`).join('\n'),
    onItems: (found) => changeAbout({ items: mergeActionItems(currentRecorder().about?.items ?? [], found) }),
    onBusyChange: (isReading) => changeRecorder({ isReading }),
  })

/** Keeps in this browser what is known so far, so that a lost page costs a few seconds. */
function keepAbout(): () => void {
  let kept = currentRecorder().about
  const keep = () => {
    const { about } = currentRecorder()
    if (!about) return
    // The end moves along with each write, so a copy found after a lost page already has a usable
    // end.
    kept = { ...about, endedAt: Date.now() }
    keptRecordings.write(about.id, kept).catch((error: unknown) => console.warn('[recorder] not kept:', error))
  }
  // Writes once right away, as the timer first fires after two seconds.
  keep()
  const timer = setInterval(keep, 2000)
  return () => clearInterval(timer)
}

/** In place of a microphone: all voices of a meeting, whose words come from elsewhere. */
type Source = { stream: MediaStream; follow: () => () => void }

/**
 * Answers undefined where filming does not come about. A microphone opened here is stopped on
 * every way out: at the end of the media, without media, and on an error.
 */
async function openMedia(
  wish: RecordingWish,
  source: Source | undefined,
  choices: Parameters<typeof recordSound>[1],
): Promise<{ media: Filming; microphone: MediaStream } | undefined> {
  const microphone =
    source?.stream ?? (await navigator.mediaDevices.getUserMedia({ audio: true, video: wish.mode === 'screen_camera' }))
  const close = () => {
    // The voices of a meeting go on without their recording.
    if (!source) for (const track of microphone.getTracks()) track.stop()
  }
  // The devices are released before the end is passed on to the caller.
  const onEnd: typeof choices.onEnd = (recorded, why) => {
    close()
    choices.onEnd(recorded, why)
  }
  try {
    if (wish.mode === 'audio') return { media: recordSound(microphone, { ...choices, onEnd }), microphone }
    // Holds the same audio tracks without the camera's picture, so `close` ends them here, too.
    const sound = new MediaStream(microphone.getAudioTracks())
    const camera = wish.mode === 'screen_camera' ? microphone : undefined
    const media = await startFilming({ ...choices, onEnd, microphone: sound, camera, hasSound: true })
    if (!media) close()
    return media && { media, microphone }
  } catch (error) {
    close()
    throw error
  }
}

/** Begins to record. Answers false where the person would rather show no screen; what the browser refuses is thrown. */
export async function startRecording(wish: RecordingWish, source?: Source, id = crypto.randomUUID()): Promise<boolean> {
  // While one is running, a second call answers true and its wish is ignored.
  if (running) return true
  let pieces = 0
  // The media may end before `openMedia` has answered. Then `finishRecording` finds nothing to
  // save, and `running` must not be set for media that is already over, since no further end would
  // clear it.
  let hasEnded = false
  const finish = (recorded: Blob | undefined, why: FilmEnd) => {
    hasEnded = true
    finishRecording(recorded, why)
  }
  const opened = await openMedia(wish, source, {
    largest,
    // The number is taken as the piece arrives, so the order holds even if writes finish out of
    // turn. A failed write answers with the piece itself instead of rejecting.
    keep: (piece) => keptRecordings.addPiece(id, pieces++, piece).catch(() => piece),
    onEnd: finish,
  })
  if (!opened || hasEnded) return false
  // Taken once the media is open, so the time spent on the browser's questions is not counted.
  const now = Date.now()
  const about = {
    ...wish,
    id,
    startedAt: now,
    endedAt: now,
    pauses: [],
    pieces: [],
    items: [],
    events: [],
    participants: [],
    segments: [],
  }
  const [sound] = opened.microphone.getAudioTracks()
  // Has to come before the followers: `keepAbout` reads `about` at once, and `followWords` ignores
  // words outside the phase 'recording'.
  changeRecorder({ phase: 'recording', about, partial: '', hasWords: false, sound })
  running = { media: opened.media, ends: [] }
  running.ends.push(
    holdRecording(id),
    keepAbout(),
    followPromises(),
    source ? source.follow() : sound ? followWords(sound, wish.userName) : () => undefined,
    wish.client ? followSegments(opened.microphone) : () => undefined,
  )
  if (!source) playStartTone()
  return true
}

/** Nobody should go on talking to a recorder that has ended. With a meeting its sound ends, too. */
function tellOfEnd({ meetingId }: RecordingAbout, why: FilmEnd): void {
  console.warn('[recorder] ended:', why)
  if (meetingId && why === 'broken') return
  const t = translations.t.bind(translations)
  showToast({
    kind: 'error',
    title:
      why === 'full'
        ? t('recording:full', 'The recording ended by itself: it is as large as can be stored.')
        : t('notes:brokeOff', 'The recording was interrupted. What was recorded until then is being saved.'),
    duration: 600_000,
  })
}

/**
 * The single way out of a recording, whether it was stopped or ended by itself.
 */
function finishRecording(recorded: Blob | undefined, why: FilmEnd): void {
  const call = running
  running = undefined
  // What follows the words still adds the last ones.
  for (const end of call?.ends ?? []) end()
  // Read after the ends have run, because they may add pieces, and before the state is emptied.
  // `followSegments` also takes its last look at `about` in its end.
  const { about } = currentRecorder()
  changeRecorder({ phase: 'none', about: undefined, partial: '', sound: undefined, hasWords: false })
  if (!about) return
  if (why !== 'stopped') tellOfEnd(about, why)
  void saveRecording({ ...about, endedAt: Date.now() }, recorded)
}

export const recorderActions = {
  pause(): void {
    const { about } = currentRecorder()
    if (!about || !running) return
    running.media.pause()
    // Infinity marks a pause that is still open; `elapsedOf` counts it only up to now.
    changeAbout({ pauses: [...about.pauses, [Date.now(), Infinity]] })
    changeRecorder({ phase: 'paused', partial: '' })
  },
  resume(): void {
    const { about } = currentRecorder()
    if (!about || !running) return
    running.media.resume()
    // Closes the open pause alone, as finished ones lie in the past: at 12000, [1000, 4000] stays
    // and [9000, Infinity] becomes [9000, 12000].
    changeAbout({ pauses: about.pauses.map(([from, until]) => [from, Math.min(until, Date.now())]) })
    changeRecorder({ phase: 'recording' })
  },
  // Only asks the media to end. The state changes when its end comes back through
  // `finishRecording`.
  stop: (): void => running?.media.stop(),
  /** Notes a moment of a session by hand. */
  addEvent(text: string): void {
    const { about } = currentRecorder()
    if (about) changeAbout({ events: [...about.events, { at: new Date().toISOString(), text }] })
  },
}
