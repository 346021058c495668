/*
 * Turns files into recordings by way of the page's upload queue. For each file the step reads its
 * facts, writes the row, stores the media, and then either asks for processing or marks the
 * recording as skipped. The order counts, because processing is given nothing but the id and so
 * needs the row and the media in place.
 */
import { uploads } from '~/modules/files/services/upload/uploads'
import type { UploadStep } from '~/modules/files/services/upload/uploadQueue'
import { storeMedia } from '~/modules/meetings/services/recorder/saveRecording'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { readMediaFacts } from '~/shared/recording/mendRecording'

export const mediaKinds = 'audio/*,video/*,.m4a,.mp3,.wav,.ogg,.webm,.mp4,.mov,.mkv'

type Place = { workspaceId: string; userId: string; templateId: string | null }

/** Stores a file as a recording, in steps that can be done again. One in which nothing is heard says so. */
const recordingStep =
  ({ templateId }: Place): UploadStep =>
  async ({ id, file, place: { workspaceId, userId } }, _, onProgress) => {
    const facts = await readMediaFacts(file)
    const isFilm = facts?.hasPicture ?? file.type.startsWith('video/')
    // Only facts that were read can call a file silent; if there are none, it goes on to
    // processing.
    const isSilent = facts !== undefined && !facts.hasSound
    // A row that already has this id is left as it is, so a repeated step neither fails here nor
    // overwrites a title changed since.
    await backendClient
      .from('notetaker_transcriptions')
      .upsert(
        {
          id,
          workspace_id: workspaceId,
          user_id: userId,
          title: file.name.replace(/\.\w{1,5}$/, ''),
          recording_type: 'upload',
          template_id: templateId,
          duration_seconds: facts?.seconds ? Math.round(facts.seconds) : null,
        },
        { ignoreDuplicates: true },
      )
      .throwOnError()
    // The ending in the name comes first: "Talk.M4A" gives m4a, and a name without an ending gives
    // mp4 or mp3.
    const ending = /\.(\w{1,5})$/.exec(file.name)?.[1]?.toLowerCase() ?? (isFilm ? 'mp4' : 'mp3')
    const type = file.type || (isFilm ? 'video/mp4' : 'audio/mpeg')
    // A file without a type is wrapped in a Blob, because the type of a File cannot be changed.
    await storeMedia({ id, userId, isFilm }, file.type ? file : new Blob([file], { type }), ending, onProgress)
    if (isSilent) {
      const silent = { skipped_reason: 'no_audio' }
      await backendClient.from('notetaker_transcriptions').update(silent).eq('id', id).throwOnError()
    } else await callFunction('notetaker-process-completed-session', { transcription_id: id })
    return 'done'
  }

/** Sends files as recordings. They join the uploads of the page, which show how far they are and outlast a lost connection. */
export function uploadRecordings(files: File[], place: Place): void {
  const { workspaceId, userId } = place
  uploads.add(
    files.map((file) => ({ file })),
    {
      workspaceId,
      userId,
      folderId: null,
      step: recordingStep(place),
      lists: ['notetaker-recordings', 'notetaker-count'],
    },
  )
}
