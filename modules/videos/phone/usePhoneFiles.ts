/*
 * Listens on the private channel of the open film, puts each announced file into the film and
 * returns how many there were. Announcements are chained on one promise, so a file is adopted and
 * placed before the next one begins.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { mediaTypeOf } from '~/modules/videos/media/readMedia'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { usePlaceMedia } from '~/modules/videos/screen/useTakeFiles'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'
import { getOmnarSession } from '~/packages/db/sessionStore'

type Sent = { storage_key: string; name: string; type: string }

/** Takes in what phones send, and counts it. */
export function usePhoneFiles(): number {
  const { id, files } = useFilmEditor()
  const [arrived, setArrived] = useState(0)
  const place = usePlaceMedia()
  // In the order in which they were sent.
  const last = useRef<Promise<unknown>>(Promise.resolve())
  // An effect event, so that the subscription, which is renewed only with `id`, still works with
  // the newest `files` and `place`.
  const take = useEffectEvent(async ({ storage_key, name, type }: Sent) => {
    // Colleagues with their own code take in their own files.
    if (!storage_key.startsWith(`${getOmnarSession()?.user_id}/`)) return
    // A type that isn't recognised is taken in as a video.
    const media = await files.adopt(storage_key, name, mediaTypeOf({ name, type }) ?? 'video')
    place([media])
    setArrived((count) => count + 1)
  })
  useEffect(
    () =>
      whenRealtime(() => {
        const channel = backendClient
          .channel(`video-upload:${id}`, { config: { private: true } })
          .on('broadcast', { event: 'file' }, ({ payload }) => {
            last.current = last.current.then(() => take(payload as Sent))
          })
          .subscribe()
        // Leaves the channel when another film is opened or the hook goes away; otherwise files
        // would be announced twice.
        return () => void backendClient.removeChannel(channel)
      }),
    [id],
  )
  return arrived
}
