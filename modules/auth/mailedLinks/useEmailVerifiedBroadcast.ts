import { useEffect, useEffectEvent, useState } from 'react'
import type { Tokens } from '~/packages/core/identity/backendTokens'
import { alignRealtimeRegion } from '~/packages/db/alignRealtimeRegion'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'
import { getRoutingRegion } from '~/packages/db/routingRegion'
import { confirmationChannel } from './waitingPages'

const { auth } = backendClient

/** Anybody who knows an address could send tokens: they count only when the backend says that they belong to it. */
async function takeSession({ access_token, refresh_token }: Partial<Tokens>, email: string): Promise<boolean> {
  if (access_token && refresh_token) {
    const { data } = await auth.getUser(access_token)
    if (data.user?.email?.toLowerCase() !== email) return false
    await auth.setSession({ access_token, refresh_token })
  }
  const { data } = await auth.getSession()
  return data.session !== null
}

/**
 * Waits until an address is confirmed. In this browser the session is then there and the page goes on; true when it
 * happened elsewhere.
 */
export function useEmailVerifiedBroadcast(email: string, enabled: boolean, onSession: () => void): boolean {
  const [isConfirmedElsewhere, setConfirmedElsewhere] = useState(false)
  const goOn = useEffectEvent(onSession)
  const address = email.trim().toLowerCase()

  useEffect(() => {
    if (!enabled || !address) return
    return whenRealtime(() => {
      let isHandled = false
      let isGone = false
      const channel = confirmationChannel(address)
      channel.on('broadcast', { event: 'verified' }, ({ payload }) => {
        if (isHandled) return
        isHandled = true
        void channel.send({ type: 'broadcast', event: 'ack', payload: {} }).catch(() => undefined)
        void takeSession(payload ?? {}, address)
          .catch(() => false)
          .then((hasSession) => {
            if (isGone) return
            if (hasSession) goOn()
            else setConfirmedElsewhere(true)
          })
      })
      void alignRealtimeRegion(getRoutingRegion())
        .catch(() => undefined)
        .then(() => isGone || channel.subscribe())
      return () => {
        isGone = true
        void backendClient.removeChannel(channel)
      }
    })
  }, [address, enabled])

  return isConfirmedElsewhere
}
