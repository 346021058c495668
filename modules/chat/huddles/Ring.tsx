/*
 * Shows a fixed card for an incoming huddle and plays the ringtone as long as the card stands.
 * Answering goes through join from useHuddle, declining through the decline_huddle function of the
 * database. Being inside, having declined, or the huddle no longer being offered makes isOver
 * true, which stops the sound and removes the card.
 */
import { useMutation } from '@tanstack/react-query'
import { Headphones } from 'lucide-react'
import { useEffect } from 'react'
import { startRingtone, stopRingtone } from '~/modules/phones/services/phone/ringtone'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { useHuddle } from './useHuddle'

/** Rings until the call is answered, declined or over. */
export function Ring({ id, channelId, from }: { id: string; channelId: string; from: string }) {
  const { t } = useTranslation('meeting')
  // huddlesQuery lets a huddle ring only in a direct channel of two, so the count is given as 2
  // and the channel itself needn't be loaded.
  const { join, isOffered, isInside } = useHuddle({ id: channelId, member_count: 2 }, t('huddle.running', 'Huddle'))
  const decline = useMutation({
    mutationFn: async () => {
      await backendClient.rpc('decline_huddle', { p_id: id }).throwOnError()
    },
    meta: { failureTitle: t('huddle.notDeclined', 'The huddle could not be declined') },
  })
  // A successful decline ends the ringing here without waiting for huddlesQuery to bring the new
  // state. A failed one leaves the card in place, so the person can press again.
  const isOver = !isOffered || isInside || decline.isSuccess
  // The cleanup runs when isOver turns true and also when the card is unmounted, so the sound ends
  // with it. Other renders leave the ringtone alone, as isOver is the only dependency.
  useEffect(() => {
    if (isOver) return undefined
    startRingtone()
    return stopRingtone
  }, [isOver])
  if (isOver) return null
  return (
    <section
      aria-label={t('huddle.calls', 'A colleague is calling you')}
      className="dark fixed inset-x-4 top-[calc(4rem+var(--inset-top,0px))] z-dock mx-auto w-auto max-w-md"
    >
      <div
        role="alert"
        className="on-ink flex flex-wrap items-center gap-3 rounded-xl px-4 py-3 shadow-lg ring-1 ring-border"
      >
        <Headphones size={20} className="shrink-0 text-green-text" aria-hidden />
        <span className="min-w-0 flex-1 basis-40 text-sm">
          <span className="block truncate font-medium">
            <Person id={from} />
          </span>
          <span className="block text-muted-foreground">{t('huddle.wantsToTalk', 'Wants to talk with you')}</span>
        </span>
        <Button loading={decline.isPending} onClick={() => decline.mutate()}>
          {t('declineOne', 'Decline')}
        </Button>
        <Button variant="primary" loading={false} onClick={join}>
          {t('huddle.answer', 'Answer')}
        </Button>
      </div>
    </section>
  )
}
