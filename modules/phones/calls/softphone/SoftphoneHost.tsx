import { useEffect } from 'react'
import { askedCall } from '~/modules/phones/services/calls/askedCall'
import { loadWithRetry } from '~/packages/core/boot/loadWithRetry'
import { fetchNext, promptPart } from '~/packages/core/boot/promptPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { leftTalkKey } from '~/packages/core/phones/leftTalk'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'
import { tabText } from '~/packages/db/textStore'
import { useObservable } from '~/shared/editor/observable'
import type { PartProps } from '~/shared/nav/feature'
import { keptRecordings } from '~/shared/recording/keptRecordings'
import { phoneIsHere } from './phoneIsHere'

const importPhone = () => import('./Phone')
const importRinging = () => import('./softphone')

/** Where a page has not fetched these files before a new version took them away, it begins anew, and still hears the call. */
const Phone = promptPart(() => loadWithRetry(importPhone).then((file) => file.Phone))

/** Without a word for so long it no longer rings, whatever was missed. Callers hear a whole sentence between two words. */
const ringsAtMost = 15_000

/** Hears on every page when it rings. The phone itself comes once the page is quiet, so that a call interrupts nothing. */
export function SoftphoneHost(props: PartProps) {
  const userId = useUserId()
  const isHere = useObservable(phoneIsHere)
  const asked = useObservable(askedCall)

  useEffect(() => {
    if (!userId) return undefined
    let timer: ReturnType<typeof setTimeout> | undefined
    const stop = whenRealtime(() => {
      const channel = backendClient
        .channel(`phone:${userId}`, { config: { private: true } })
        .on('broadcast', { event: 'call' }, async ({ payload }) => {
          const { forgetRing, hearRing } = await loadWithRetry(importRinging)
          hearRing(payload)
          clearTimeout(timer)
          timer = setTimeout(forgetRing, ringsAtMost)
        })
        .subscribe()
      fetchNext(() => Promise.all([importPhone(), importRinging()]))
      return () => void backendClient.removeChannel(channel)
    })
    return () => {
      clearTimeout(timer)
      stop()
    }
  }, [userId])

  useEffect(() => {
    if (!userId) return
    const look = async () => {
      if ((await keptRecordings.list()).length === 0) return
      const { storeLostCalls } = await import('~/shared/recording/recordCall')
      await storeLostCalls(userId)
    }
    look().catch((error: unknown) => console.warn('No recordings of calls were found:', error))
  }, [userId])

  const isLeft = userId !== '' && tabText.get(leftTalkKey) !== null
  return (isHere || asked || isLeft) && <Phone {...props} />
}
