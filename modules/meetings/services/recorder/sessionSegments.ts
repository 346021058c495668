import { store } from '~/packages/core/files/store'
import { backendClient } from '~/packages/db/backendClient'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { whenOnline } from '~/packages/core/offline/whenOnline'
import { translations } from '~/packages/core/translations'
import { type Filming, recordSound } from '~/shared/recording/recordStream'
import { showToast } from '~/shared/ui/showToast'
import { changeAbout, currentRecorder, followRecorder, type RecordingAbout, type SessionSegment } from './recorderState'
import { recordingRow } from './recordingRow'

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

const show = (id: string, segment: SessionSegment) => {
  const { about } = currentRecorder()
  if (about?.id === id) changeAbout({ segments: [...about.segments.filter((one) => one.id !== segment.id), segment] })
}

async function storeSegment(about: RecordingAbout, segment: SessionSegment, audio_url: string | null): Promise<void> {
  await backendClient
    .from('notetaker_recording_segments')
    .upsert(
      {
        session_id: about.id,
        workspace_id: about.workspaceId,
        user_id: about.userId,
        segment_number: segment.segmentNumber,
        audio_url,
        transcript_text: segment.text,
        started_at: segment.startedAt,
        ended_at: segment.endedAt,
      },
      { onConflict: 'session_id,segment_number', ignoreDuplicates: true },
    )
    .throwOnError()
}

/** Stores a piece of a session. What fails waits here with its words, and is tried again until it is there. */
async function autosaveSegment(about: RecordingAbout, segment: SessionSegment, sound: Blob | undefined): Promise<void> {
  const t = translations.t.bind(translations)
  const { id, userId } = about
  const path = `${userId}/clinic/${id}/${segment.segmentNumber}_${Date.now()}.webm`
  for (let tries = 0; ; tries++) {
    try {
      // The session is a recording from its first piece on.
      await backendClient
        .from('notetaker_transcriptions')
        .upsert(recordingRow(about), { ignoreDuplicates: true })
        .throwOnError()
      if (sound) await store(path, sound, 'recordings')
      await storeSegment(about, segment, sound ? path : null)
      show(id, { ...segment, saved: true })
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
      // Once the connection is back the others go on at once, too.
      const wait = onlineMonitor.online ? untilNextTry : 1000
      await whenOnline()
      await new Promise((resolve) => setTimeout(resolve, wait))
    }
  }
}

/** The words of the pieces that a lost page had not stored. Their sound is in the whole recording. */
export async function saveLostSegments(about: RecordingAbout): Promise<void> {
  const { client, startedAt, endedAt, pieces, segments } = about
  if (!client) return
  const last = segments.at(-1)
  const rest: SessionSegment = {
    id: '',
    segmentNumber: Math.max(0, ...segments.map(({ segmentNumber }) => segmentNumber)) + 1,
    patientId: client.id,
    text: textOf(about, last?.pieces ?? 0),
    startedAt: last?.endedAt ?? new Date(startedAt).toISOString(),
    endedAt: new Date(endedAt).toISOString(),
    saved: false,
    pieces: pieces.length,
  }
  for (const segment of [...segments, rest])
    if (!segment.saved && segment.text) await storeSegment(about, segment, null)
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
        // By now another recording may have begun.
        const about = last ?? currentRecorder().about
        if (!about) return
        const text = textOf(about, spoken)
        spoken = about.pieces.length
        if (!text) return
        const segment: SessionSegment = {
          id: `seg-${segmentNumber}`,
          segmentNumber,
          patientId: about.client?.id ?? null,
          text,
          startedAt,
          endedAt: new Date().toISOString(),
          saved: false,
          pieces: spoken,
        }
        show(about.id, segment)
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
