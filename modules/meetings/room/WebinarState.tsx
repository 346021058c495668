import { Radio } from 'lucide-react'
import { useCall } from '~/modules/meetings/services/call/callState'
import { callActions } from '~/modules/meetings/services/call/runningCall'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'

/** Whether people outside watch, and for the host the button that lets them. */
export function WebinarState() {
  const { t } = useTranslation('meeting')
  const livestream = useCall((call) => call.livestream)
  const isHost = useCall((call) => call.role === 'host')
  const isLive = livestream === 'live'
  const watching = useCall((call) => call.watching)
  const present = async () => {
    const question = {
      title: t('webinar.endAsk', 'End the webinar?'),
      text: t('webinar.endText', 'Everybody who is watching is told that it is over. You can’t bring them back.'),
      action: t('webinar.stop', 'End webinar'),
    }
    if (!isLive || (await askToConfirm(question))) await callActions.presentToAll(!isLive)
  }
  return (
    <>
      {isLive ? (
        <span className="inline-flex h-6 shrink-0 items-center gap-1.5 rounded-full bg-red-soft px-2.5 text-xs font-medium text-red-text">
          <span className="size-1.5 animate-skeleton rounded-full bg-red" aria-hidden />
          {t('webinar.isLive', 'Live')}
          <span className="tnum">
            ·{' '}
            {t('webinar.watching', {
              count: watching,
              defaultValue_one: '{{count}} person is watching',
              defaultValue_other: '{{count}} people are watching',
            })}
          </span>
        </span>
      ) : (
        !isHost && (
          <span className="truncate text-xs text-muted-foreground">
            {livestream === 'ended'
              ? t('webinar.isOver', 'Nobody is watching any more')
              : t('webinar.notYet', 'Nobody is watching yet')}
          </span>
        )
      )}
      {isHost && (
        <Button
          size="sm"
          variant={isLive ? 'soft' : 'primary'}
          icon={isLive ? undefined : Radio}
          loading={false}
          onClick={present}
        >
          {isLive ? t('webinar.stop', 'End webinar') : t('webinar.start', 'Go live')}
        </Button>
      )}
    </>
  )
}
