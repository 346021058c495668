import { useEffect } from 'react'
import { listenToPhone } from '~/packages/core/boot/nativePlugin'
import { openFromPhone } from './openFromPhone'

type Tap = { notification?: { id?: string; data?: { url?: unknown } } }

/** Whoever taps a message sees what it is about. Phones may tell of one tap twice. */
export function usePushTapNavigation(): void {
  useEffect(() => {
    let followed: string | undefined
    return listenToPhone<Tap>('PushNotifications', 'pushNotificationActionPerformed', ({ notification }) => {
      const { id, data } = notification ?? {}
      if (typeof data?.url !== 'string' || (id && id === followed)) return
      followed = id || followed
      openFromPhone(data.url)
    })
  }, [])
}
