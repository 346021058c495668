/*
 * Brings a finished recording from the browser to the backend and reports its stage on the way.
 * The order matters: first the row, then the media that update this row, then the call that starts
 * the processing, and only at the end is the kept copy forgotten. A failure before that leaves the
 * copy in place and offers another try. Afterwards the processing is polled until it is through or
 * the tries run out.
 */
import { makePreviews } from '~/modules/files/services/previews/makePreviews'
import { store } from '~/packages/core/files/store'
import { overallStatusOf, type ProcessingStatus } from '~/packages/core/meetings/recording'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { lockOf } from '~/shared/recording/holdRecording'
import { keptRecordings } from '~/shared/recording/keptRecordings'
import { mendRecording, removeMended } from '~/shared/recording/mendRecording'
import { storeWhenOnline } from '~/shared/recording/storeWhenOnline'
import { failureText } from '~/shared/notices/showFailure'
import { showToast } from '~/shared/ui/showToast'
import { recordingRow } from './recordingRow'
import { changeRecorder, type RecordingAbout, setStage } from './recorderState'
import { saveLostSegments } from './sessionSegments'

/**
 * Looked up by the exact type of the blob; `storeRecording` uses webm for any other.
 */
const endings: Record<string, string> = { 'audio/mp4': 'm4a', 'video/mp4': 'mp4' }

/** A picture out of a film, for lists and until it plays. A film does as well without one. */
async function storePoster(folder: string, film: Blob): Promise<string | null> {
  const pictures = await makePreviews(new File([film], 'film', { type: film.type }))
  // A missing picture and a failed upload both answer null, so the film is still entered without a
  // poster.
  if (!pictures?.thumb320) return null
  const poster = `${folder}/poster.webp`
  return store(poster, pictures.thumb320, 'auto-live').then(
    () => poster,
    () => null,
  )
}

/** Stores the media of a recording below its id, where whoever sees the recording finds them. */
export async function storeMedia(
  { id, userId, isFilm }: { id: string; userId: string; isFilm: boolean },
  media: Blob,
  ending: string,
  onProgress?: (percent: number) => void,
): Promise<void> {
  const storage_path = `${userId}/notetaker_transcriptions/${id}`
  const file = `${storage_path}/${isFilm ? 'video' : 'audio'}.${ending}`
  // The file is stored before the row names it, so the row does not point to something that failed
  // to arrive.
  await store(file, media, 'auto-live', onProgress)
  const found = isFilm ? { video_url: file, poster_url: await storePoster(storage_path, media) } : { audio_url: file }
  // The row has to exist already, since an update that matches nothing raises no error.
  await backendClient
    .from('notetaker_transcriptions')
    .update({ storage_path, ...found })
    .eq('id', id)
    .throwOnError()
}

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** Tells when the steps of a recording are through. */
async function followSteps(id: string): Promise<void> {
  // Ten tries a second apart and 290 at four seconds make 1170 seconds of waiting, about twenty
  // minutes. After that the stage stays as it is.
  for (let tries = 0; tries < 300; tries++) {
    await pause(tries < 10 ? 1000 : 4000)
    const { data } = await backendClient
      .from('notetaker_transcriptions')
      .select('processing_status')
      .eq('id', id)
      .maybeSingle()
    // No row or a failed request just uses up one try.
    if (!data) continue
    const status = overallStatusOf(data.processing_status as ProcessingStatus | null)
    if (status === 'complete') return setStage(id, 'done')
    if (status === 'failed' || status === 'partial_failure') return setStage(id, 'error')
  }
}

async function storeRecording(about: RecordingAbout, recorded: Blob | undefined): Promise<void> {
  const { id, userId, mode } = about
  // First the words: they are small, and arrive where the film still takes an hour.
  await backendClient.from('notetaker_transcriptions').upsert(recordingRow(about)).throwOnError()
  if (!recorded) await saveLostSegments(about)
  // Without a blob in hand, the pieces kept in this browser are read. If there are none either,
  // the words are still stored and processed.
  const media = recorded ?? (await keptRecordings.read(id))
  if (media) {
    const whole = await mendRecording(id, media)
    await storeMedia({ id, userId, isFilm: mode !== 'audio' }, whole, endings[whole.type] ?? 'webm', (percent) =>
      changeRecorder({ progress: percent / 100 }),
    )
  }
  await callFunction('notetaker-process-completed-session', { transcription_id: id, wanted_stages: about.stages })
  // Reached only when all steps above went through. The recording is stored by then, so a failed
  // clean-up is no reason to report an error.
  await keptRecordings.forget(id).catch(() => undefined)
  await removeMended(id).catch(() => undefined)
}

/** Stores a finished recording and has it worked through. Until then it stays in this browser, whatever happens. */
export async function saveRecording(about: RecordingAbout, recorded?: Blob): Promise<void> {
  const { id } = about
  const save = async () => {
    // Another page may have been faster.
    if (!recorded && !(await keptRecordings.has(id))) return
    setStage(id, 'saving')
    changeRecorder({ progress: 0 })
    await storeWhenOnline(() => storeRecording(about, recorded))
    setStage(id, 'processing')
    // Not awaited, so the lock is released while the processing goes on.
    void followSteps(id)
  }
  try {
    // The lock lets one page at a time store this recording. A page that waited for it and has no
    // blob then finds the kept copy gone and stops. Browsers without locks save directly.
    await (navigator.locks ? navigator.locks.request(lockOf(id), save) : save())
  } catch (error) {
    console.warn('[recorder]', error)
    setStage(id, 'error')
    const t = translations.t.bind(translations)
    // Trying again runs the whole save anew with the same `about` and blob, which stay in memory
    // for it.
    showToast({
      kind: 'error',
      isBackground: true,
      title: t('notes:saveFailed', 'The recording could not be saved. It is still in this browser'),
      text: failureText(error),
      action: { label: t('notes:tryAgain', 'Try again'), onClick: () => void saveRecording(about, recorded) },
    })
  }
}
