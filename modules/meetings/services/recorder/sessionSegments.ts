import { store } from '~/modules/files/services/upload/uploadFile'
import { backendClient } from '~/packages/db/backendClient'
import { translations } from '~/packages/core/translations'
import { type Filming, recordSound } from '~/shared/recording/recordStream'
import { showToast } from '~/shared/ui/showToast'
import {
  changeRecorder,
  currentRecorder,
  followRecorder,
  type RecordingAbout,
  type SessionSegment,
} from './recorderState'
import { recordingRow } from './saveRecording'

/** In milliseconds: a lost device costs at most this much of a session. */
const segmentLength = 5 * 60_000
/** The next one begins before the last one ends, so that no word falls between them. */
const overlap = 1000
const untilNextTry = 30_000

const textOf = ({ pieces }: RecordingAbout, from: number) =>
  pieces
    .slice(from)
    .map(({ text }) => text)
    .join(' ')
    .trim()

const show = (segment: SessionSegment) => {
  const { segments } = currentRecorder()
  changeRecorder({ segments: [...segments.filter(({ id }) => id !== segment.id), segment] })
}

/** Stores a piece of a session. What fails waits here with its words, and is tried again until it is there. */
async function autosaveSegment(about: RecordingAbout, segment: SessionSegment, sound: Blob | undefined): Promise<void> {
  const t = translations.t.bind(translations)
  const { id: session_id, userId, workspaceId } = about
  const path = `${userId}/clinic/${session_id}/${segment.segmentNumber}_${Date.now()}.webm`
  for (let tries = 0; ; tries++) {
    try {
      // The session is a recording from its first piece on.
      await backendClient
        .from('notetaker_transcriptions')
        .upsert(recordingRow(about), { ignoreDuplicates: true })
        .throwOnError()
      if (sound) await store(path, sound, 'recordings')
      const row = {
        session_id,
        workspace_id: workspaceId,
        user_id: userId,
        segment_number: segment.segmentNumber,
        audio_url: sound ? path : null,
        transcript_text: segment.text,
        started_at: segment.startedAt,
        ended_at: segment.endedAt,
      }
      await backendClient
        .from('notetaker_recording_segments')
        .upsert(row, { onConflict: 'session_id,segment_number', ignoreDuplicates: true })
        .throwOnError()
      show({ ...segment, saved: true })
      showToast({ title: t('notes:segmentSaved', 'Segment {{n}} auto-saved', { n: segment.segmentNumber }) })
      return
    } catch (error) {
      console.warn('[recorder] segment not stored:', error)
      if (tries === 0)
        showToast({
          kind: 'info',
          title: t('notes:segmentWaits', 'Segment {{n}} could not be stored yet', { n: segment.segmentNumber }),
          text: t('notes:segmentWaitsText', 'It is kept in this browser and tried again.'),
        })
      await new Promise((resolve) => setTimeout(resolve, untilNextTry))
    }
  }
}

/** Records a session once more in pieces, each a whole file of its own. Answers how to end the last one. */
export function followSegments(microphone: MediaStream): () => void {
  const stream = new MediaStream(microphone.getAudioTracks().map((track) => track.clone()))
  let number = 0
  let spoken = 0
  let current: Filming | undefined
  const begin = () => {
    const before = current
    const segmentNumber = ++number
    const startedAt = new Date().toISOString()
    current = recordSound(stream, {
      onEnd(sound) {
        const about = currentRecorder().about ?? last
        if (!about) return
        const text = textOf(about, spoken)
        spoken = about.pieces.length
        const endedAt = new Date().toISOString()
        const patientId = about.client?.id ?? null
        const segment = { id: `seg-${segmentNumber}`, segmentNumber, patientId, text, startedAt, endedAt, saved: false }
        if (!text) return
        show(segment)
        void autosaveSegment({ ...about, endedAt: Date.now() }, segment, sound)
      },
    })
    if (before) setTimeout(() => before.stop(), overlap)
  }
  let last: RecordingAbout | undefined
  begin()
  const timer = setInterval(begin, segmentLength)
  const unfollow = followRecorder(() => {
    for (const track of stream.getTracks()) track.enabled = currentRecorder().phase !== 'paused'
  })
  return () => {
    clearInterval(timer)
    unfollow()
    last = currentRecorder().about
    current?.stop()
    setTimeout(() => {
      for (const track of stream.getTracks()) track.stop()
    }, overlap)
  }
}
