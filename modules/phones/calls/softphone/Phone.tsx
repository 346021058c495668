import { useEffect, useEffectEvent } from 'react'
import { askedCall } from '~/modules/phones/services/calls/askedCall'
import { startRingtone, stopRingtone } from '~/modules/phones/services/phone/ringtone'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PartProps } from '~/shared/nav/feature'
import { useObservable } from '~/shared/editor/observable'
import { showToast } from '~/shared/ui/showToast'
import { IncomingCallPill } from './IncomingCallPill'
import { callNow, isLive, openDrawer, resumeTalk, useSoftphone } from './softphone'

const Softphone = promptPart(() => import('./Softphone').then((file) => file.Softphone))

/** Rings, and keeps a call going. */
export function Phone({ recordId: workspaceId }: PartProps) {
  const { t } = useTranslation('calls')
  const { incomingRing, takenCall, isDrawerOpen, talk } = useSoftphone()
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

  const resume = useEffectEvent(() => void resumeTalk(t))
  useEffect(() => resume(), [])

  const isRinging = incomingRing !== undefined
  useEffect(() => {
    if (!isRinging) return undefined
    startRingtone()
    return stopRingtone
  }, [isRinging])

  const tellOfTaken = useEffectEvent(({ by: name, caller }: NonNullable<typeof takenCall>) =>
    showToast({ kind: 'info', title: t('phone.taken', '{{name}} took the call', { name }), text: caller }),
  )
  useEffect(() => {
    if (takenCall) tellOfTaken(takenCall)
  }, [takenCall])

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
