import { useEffect } from 'react'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'
import { watchRealtimeHealth } from './realtimeHealth'

/** Keeps the live connection of the signed-in person in order. */
export function useRealtimeHealth({ enabled = true } = {}) {
  const { session } = useOmnarSession()
  const token = session?.omnar_access_token
  useEffect(() => {
    if (enabled && token) return whenRealtime(() => watchRealtimeHealth(backendClient.realtime))
  }, [enabled, token])
}
