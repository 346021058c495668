import { useEffect, useEffectEvent } from 'react'
import { askedCall } from '~/modules/growth/services/calls/askedCall'
import { startRingtone, stopRingtone } from '~/modules/meetings/services/phone/ringtone'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'
import type { PartProps } from '~/shared/nav/feature'
import { useObservable } from '~/shared/editor/observable'
import { IncomingCallPill } from './IncomingCallPill'
import { callNow, forgetRing, hearRing, isLive, openDrawer, resumeTalk, useSoftphone } from './softphone'

const Softphone = promptPart(() => import('./Softphone').then((file) => file.Softphone))

/** Without a word for so long it no longer rings, whatever was missed. */
const ringsAtMost = 7000

/** The phone in the frame: it rings on every page, and no change of page ends a call. */
export function SoftphoneHost({ recordId: workspaceId }: PartProps) {
  const { t } = useTranslation('calls')
  const userId = useUserId()
  const { incomingRing, isDrawerOpen, talk } = useSoftphone()
  const asked = useObservable(askedCall)

  const begin = useEffectEvent(() => {
    const wish = askedCall.get()
    if (!wish) return
    // A list is taken by the phone itself, once it is there.
    if (!('list' in wish)) askedCall.set(undefined)
    if ('target' in wish) void callNow(t, workspaceId, wish.target)
    else openDrawer()
  })
  useEffect(() => {
    if (asked) begin()
  }, [asked])

  useEffect(() => {
    if (!userId) return undefined
    let timer: ReturnType<typeof setTimeout> | undefined
    const stop = whenRealtime(() => {
      const channel = backendClient
        .channel(`phone:${userId}`, { config: { private: true } })
        .on('broadcast', { event: 'call' }, ({ payload }) => {
          hearRing(payload)
          clearTimeout(timer)
          timer = setTimeout(forgetRing, ringsAtMost)
        })
        .subscribe()
      return () => void backendClient.removeChannel(channel)
    })
    return () => {
      clearTimeout(timer)
      stop()
    }
  }, [userId])

  const resume = useEffectEvent(() => void resumeTalk(t))
  useEffect(() => {
    if (userId) resume()
  }, [userId])

  useEffect(() => {
    if (!userId) return
    import('~/modules/meetings/services/phone/recordCall')
      .then(({ storeLostCalls }) => storeLostCalls(userId))
      .catch((error: unknown) => console.warn('No recordings of calls were found:', error))
  }, [userId])

  const isRinging = incomingRing !== undefined
  useEffect(() => {
    if (!isRinging) return undefined
    startRingtone()
    return stopRingtone
  }, [isRinging])

  const isTalking = talk !== undefined && isLive(talk)
  useEffect(() => {
    if (!isTalking) return undefined
    const ask = (event: BeforeUnloadEvent) => event.preventDefault()
    window.addEventListener('beforeunload', ask)
    return () => window.removeEventListener('beforeunload', ask)
  }, [isTalking])

  return (
    <>
      <IncomingCallPill />
      {(isDrawerOpen || talk) && <Softphone workspaceId={workspaceId} />}
    </>
  )
}
