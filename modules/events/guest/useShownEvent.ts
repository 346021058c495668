import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useCallback, useEffect, useRef, useState } from 'react'
import { joinRoom } from '~/modules/events/services/rooms'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { eventQuery, readBehind } from './openedEvent'
import { type ShownEvent, withNews } from './shownEvent'

/** An event with its photos, kept up to date by what the server says of it. */
export function useShownEvent(access: LinkAccess, onRefused: () => void) {
  const queryClient = useQueryClient()
  const options = eventQuery(access)
  const query = useQuery(options)
  const key = options.queryKey
  const keyText = key.join()
  const id = query.data?.board.id ?? ''
  const [isOnline, setOnline] = useState(true)
  const latest = useRef({ key, access, onRefused })
  useEffect(() => {
    latest.current = { key, access, onRefused }
  })

  useEffect(() => {
    if (!id) return
    let wasLost = false
    return joinRoom(`presence:${id}`, {
      onNews(news) {
        const { key: own, onRefused: refuse } = latest.current
        const shown = queryClient.getQueryData<ShownEvent>(own)
        const next = shown && withNews(shown, news)
        if (next) queryClient.setQueryData(own, next)
        else if (shown) refuse()
      },
      onLine(isOpen) {
        setOnline(isOpen)
        // What was said meanwhile was lost.
        if (isOpen && wasLost) void queryClient.invalidateQueries({ queryKey: latest.current.key })
        wasLost = !isOpen
      },
    })
  }, [queryClient, id, keyText])

  const isReading = useRef(false)
  const readMore = useCallback(async () => {
    const { key: own, access: by } = latest.current
    const before = queryClient.getQueryData<ShownEvent>(own)
    if (isReading.current || !before?.hasMore) return
    isReading.current = true
    try {
      const behind = await readBehind(by, before.photos)
      queryClient.setQueryData<ShownEvent>(own, (shown) => {
        if (!shown) return shown
        const known = new Set(shown.photos.map((photo) => photo.id))
        const photos = [...shown.photos, ...behind.filter((photo) => !known.has(photo.id))]
        return { ...shown, photos, hasMore: behind.length > 0 }
      })
    } catch (error) {
      // The next step down tries again.
      console.warn('More photos could not be read', error)
    } finally {
      isReading.current = false
    }
  }, [queryClient])

  const choose = (entryId: string, choice: number) =>
    queryClient.setQueryData<ShownEvent>(
      key,
      (shown) => shown && { ...shown, choices: { ...shown.choices, [entryId]: choice } },
    )
  return { query, isOnline, readMore, choose }
}
