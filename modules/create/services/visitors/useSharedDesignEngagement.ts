import { useEffect, useEffectEvent, useRef } from 'react'
import { createDwellClock } from './dwellClock'
import type { ShareAccess } from '~/shared/sharing/openShare'
import { postEngagement } from './sharedDesignData'

const interval = 20_000

type Options = { access: ShareAccess; pageId: string | undefined; enabled: boolean }

/** Tells the owner how long each screen is looked at. A hidden tab shows nothing, so its time does not count. */
export function useSharedDesignEngagement({ access, pageId = '', enabled }: Options): void {
  const clock = useRef(createDwellClock())
  const look = useEffectEvent(() => {
    clock.current.look(document.hidden || !pageId ? null : pageId, performance.now())
  })
  const flush = useEffectEvent(() => {
    const events = clock.current.take(performance.now())
    if (events.length > 0) postEngagement(access, events)
  })
  useEffect(() => {
    if (enabled) look()
  }, [enabled, pageId])
  useEffect(() => {
    if (!enabled) return
    const turn = () => {
      look()
      if (document.hidden) flush()
    }
    const timer = setInterval(flush, interval)
    document.addEventListener('visibilitychange', turn)
    window.addEventListener('pagehide', flush)
    return () => {
      clearInterval(timer)
      document.removeEventListener('visibilitychange', turn)
      window.removeEventListener('pagehide', flush)
      flush()
    }
  }, [enabled, access.share_token])
}
