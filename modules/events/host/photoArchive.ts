import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { zipNamed } from '~/shared/files/zipOf'
import { showToast } from '~/shared/ui/showToast'
import { archiveName, endingOf, fewAtATime } from './events'

type Progress = (done: number, total: number) => void

const readPhotos = (eventId: string) =>
  fetchAllRows(() =>
    backendClient
      .from('social_event_photos')
      .select('id, url, author_name, created_at')
      .eq('event_id', eventId)
      .order('created_at')
      .order('id'),
  )

/** A photo, or nothing where it can't be had: the others come all the same. */
async function fetchPhoto(address: string | undefined): Promise<Blob | undefined> {
  try {
    const answer = address ? await fetch(address) : undefined
    return answer?.ok ? await answer.blob() : undefined
  } catch {
    return undefined
  }
}

/** So many files come at once, and so many addresses are asked for. */
const [atOnce, addresses] = [6, 200]

/** All photos of an event as one file. Answers how many are in it, and of how many; without any nothing is saved. */
async function saveArchive(eventId: string, name: string, onProgress: Progress) {
  const photos = await readPhotos(eventId)
  let done = 0
  const files = []
  for (let start = 0; start < photos.length; start += addresses) {
    const some = photos.slice(start, start + addresses)
    // oxlint-disable-next-line no-await-in-loop -- addresses are good for a day, and asked for as they are needed
    const links = await resolveStorageKeys(
      some.map(({ url }) => url),
      'event-media',
    )
    // oxlint-disable-next-line no-await-in-loop
    const fetched = await fewAtATime(some, atOnce, async ({ url }, place) => {
      const file = await fetchPhoto(links[url])
      onProgress(++done, photos.length)
      return file && { name: `photo-${start + place + 1}.${endingOf(url, file.type)}`, file }
    })
    files.push(...fetched.flatMap((file) => file ?? []))
  }
  if (files.length > 0) await saveBlobToDevice(await zipNamed(files), archiveName(name))
  return { count: files.length, total: photos.length }
}

/** Saves all photos of an event, and says how it went. */
export async function downloadEventPhotosZip(
  { id, name }: { id: string; name: string },
  onProgress: Progress,
): Promise<void> {
  const none = () =>
    showToast({ kind: 'info', title: translations.t('social:noPhotosToDownload', 'No photos to download') })
  try {
    const { count, total } = await saveArchive(id, name, onProgress)
    if (total === 0) return none()
    if (count === 0) {
      const title = translations.t('social:failedToDownloadPhotos', 'Failed to download photos')
      return showToast({ kind: 'error', title })
    }
    showToast({
      title: translations.t('social:dashboard.downloadedPhotos', {
        count,
        defaultValue_one: 'Downloaded {{count}} photo',
        defaultValue_other: 'Downloaded {{count}} photos',
      }),
      text:
        count < total
          ? translations.t('social:photosMissing', '{{missing}} could not be fetched', { missing: total - count })
          : undefined,
    })
  } catch (error) {
    console.error('[events] The archive failed:', error)
    showToast({ kind: 'error', title: translations.t('social:failedToCreateZipFile', 'Failed to create zip file') })
  }
}
