import { store } from '~/modules/files/services/upload/uploadFile'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { joinPieces, buildSpeakerHints } from '~/packages/core/meetings/speakers'
import { overallStatusOf, type ProcessingStatus, textOfTurns } from '~/packages/core/meetings/recording'
import { whenOnline } from '~/packages/core/offline/whenOnline'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import type { Json } from '~/packages/db/database.types'
import { keptRecordings } from '~/shared/recording/keptRecordings'
import { mendRecording } from '~/shared/recording/mendRecording'
import { failureText } from '~/shared/notices/showFailure'
import { showToast } from '~/shared/ui/showToast'
import { changeRecorder, elapsedOf, type RecordingAbout, setStage } from './recorderState'

const asJson = (value: unknown) => JSON.parse(JSON.stringify(value)) as Json

const endings: Record<string, string> = { 'audio/mp4': 'm4a', 'video/mp4': 'mp4' }

/** The row of a recording. Its media follow. */
export function recordingRow(about: RecordingAbout) {
  const { id, workspaceId, userId, mode, meetingId, templateId, client, startedAt, endedAt, pauses } = about
  const turns = joinPieces(about.pieces)
  return {
    id,
    workspace_id: workspaceId,
    user_id: userId,
    recording_type: mode,
    // Others get their title from what was said.
    ...(client && { title: translations.t('notes:sessionWith', 'Session with {{name}}', { name: client.name }) }),
    meeting_id: meetingId ?? null,
    template_id: templateId,
    contact_id: client?.id ?? null,
    is_session: client !== undefined,
    clinical_events: client ? asJson(about.events) : null,
    duration_seconds: Math.round(elapsedOf(about, endedAt) / 1000),
    text: turns.length > 0 ? textOfTurns(turns) : null,
    speakers: turns.length > 0 ? asJson(turns) : null,
    speaker_hints: asJson(buildSpeakerHints(about.participants, new Date(startedAt), endedAt, pauses)),
    action_items: about.items.length > 0 ? asJson(about.items) : null,
  }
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
  await store(file, media, 'auto-live', onProgress)
  const found = isFilm ? { video_url: file } : { audio_url: file }
  await backendClient
    .from('notetaker_transcriptions')
    .update({ storage_path, ...found })
    .eq('id', id)
    .throwOnError()
}

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** Tells when the steps of a recording are through. */
async function followSteps(id: string): Promise<void> {
  for (let tries = 0; tries < 300; tries++) {
    await pause(tries < 10 ? 1000 : 4000)
    const { data } = await backendClient
      .from('notetaker_transcriptions')
      .select('processing_status')
      .eq('id', id)
      .maybeSingle()
    if (!data) continue
    const status = overallStatusOf(data.processing_status as ProcessingStatus | null)
    if (status === 'complete') return setStage(id, 'done')
    if (status === 'failed' || status === 'partial_failure') return setStage(id, 'error')
  }
}

/** Stores a finished recording and has it worked through. Until then it stays in this browser, whatever happens. */
export async function saveRecording(about: RecordingAbout, recorded?: Blob): Promise<void> {
  const { id, userId, mode } = about
  setStage(id, 'saving')
  changeRecorder({ progress: 0 })
  try {
    // First the words: they are small, and arrive where the film still takes an hour.
    await backendClient.from('notetaker_transcriptions').upsert(recordingRow(about)).throwOnError()
    const media = recorded ?? (await keptRecordings.read(id))
    if (media) {
      const whole = await mendRecording(media)
      await storeMedia({ id, userId, isFilm: mode !== 'audio' }, whole, endings[whole.type] ?? 'webm', (percent) =>
        changeRecorder({ progress: percent / 100 }),
      )
    }
    await callFunction('notetaker-process-completed-session', { transcription_id: id })
    await keptRecordings.forget(id).catch(() => undefined)
    setStage(id, 'processing')
    void followSteps(id)
  } catch (error) {
    if (isNetworkFailure(error)) {
      await whenOnline()
      await pause(3000)
      return saveRecording(about, recorded)
    }
    console.warn('[recorder]', error)
    setStage(id, 'error')
    const t = translations.t.bind(translations)
    showToast({
      kind: 'error',
      title: t('notes:saveFailed', 'The recording could not be saved. It is still in this browser'),
      text: failureText(error),
      action: { label: t('notes:tryAgain', 'Try again'), onClick: () => void saveRecording(about, recorded) },
    })
  }
}
