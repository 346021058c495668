import type { Recording } from '~/modules/recordings/services/recordings'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'

/** The address of a film for a while, in seconds. */
export async function filmAddress({ url, storage_path }: Recording, seconds: number): Promise<string | null> {
  if (!storage_path) return url
  const { data } = await backendClient.storage.from('recordings').createSignedUrl(storage_path, seconds)
  return data?.signedUrl ?? null
}

const read = (address: string | null) => (address ? fetch(address).catch(() => undefined) : undefined)

/** The film itself. One whose address is gone comes from where it is stored. */
export async function fetchRecordingBlob(recording: Recording | null | undefined): Promise<Blob> {
  if (!recording) throw new Error('Recording not loaded')
  const first = await read(recording.url)
  const answer = first?.ok ? first : await read(await filmAddress({ ...recording, url: null }, 600))
  if (!answer?.ok)
    throw refusal(
      translations.t('social:viewRecording.sourceUnavailable', 'The recording file is no longer available.'),
    )
  return answer.blob()
}
