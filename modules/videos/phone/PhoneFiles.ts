import { useEffect, useEffectEvent, useRef } from 'react'
import { mediaTypeOf } from '~/modules/videos/media/readMedia'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { usePlaceMedia } from '~/modules/videos/screen/useTakeFiles'
import { isForeignPicture } from '~/packages/core/files/shownPicture'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { whenRealtime } from '~/packages/db/realtime'

/** Takes in what one's own phone has sent, also while no editor was open, and counts it. Draws nothing. */
export function PhoneFiles(): null {
  const { id, files, content, fromPhone } = useFilmEditor()
  const place = usePlaceMedia()
  const last = useRef<Promise<unknown>>(Promise.resolve())
  const fileOf = async (key: string, name: string, type: string) => {
    const answer = await fetch((await files.addressOf(key)) ?? '')
    return answer.ok ? new File([await answer.blob()], name, { type }) : undefined
  }
  const take = useEffectEvent(async () => {
    // Of several windows with the same film the one that is looked at takes them.
    if (document.hidden) return
    const { files: sent = [] } = await callFunction('mobile-upload-ticket', { action: 'waiting', project_id: id })
    for (const { storage_key, name, type } of sent) {
      const isKnown = content.get().media?.some(({ storageKey }) => storageKey === storage_key)
      // The phone isn't signed in, so its photos are converted here.
      const photo = !isKnown && isForeignPicture({ name, type }) && (await fileOf(storage_key, name, type))
      const taken = photo && (await files.take(photo))
      if (!isKnown) place([taken || (await files.adopt(storage_key, name, mediaTypeOf({ name, type }) ?? 'video'))])
      await callFunction('mobile-upload-ticket', { action: 'taken', storage_keys: [storage_key] })
      fromPhone.set(fromPhone.get() + 1)
    }
  })
  useEffect(() => {
    const look = () => {
      last.current = last.current
        .then(() => take())
        .catch((error: unknown) => console.warn('[videos] Films from the phone could not be taken in:', error))
    }
    look()
    document.addEventListener('visibilitychange', look)
    const leave = whenRealtime(() => {
      const channel = backendClient
        .channel(`video-upload:${id}`, { config: { private: true } })
        .on('broadcast', { event: 'file' }, look)
        // What came before was not told.
        .subscribe((status) => status === 'SUBSCRIBED' && look())
      return () => void backendClient.removeChannel(channel)
    })
    return () => {
      document.removeEventListener('visibilitychange', look)
      leave()
    }
  }, [id])
  return null
}
