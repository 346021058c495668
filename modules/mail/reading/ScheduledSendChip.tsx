import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useNow } from '~/shared/ui/useNow'
import { useReschedule } from './useReschedule'

const MomentDialog = promptPart(() => import('~/shared/moments/MomentDialog').then((file) => file.MomentDialog))

const hour = 60

/** When a mail goes out. A click chooses another time. */
export function ScheduledSendChip({ emailId, scheduledAt }: { emailId: string; scheduledAt: string }) {
  const { t, i18n } = useTranslation('comms')
  const [isChoosing, setChoosing] = useState(false)
  const { mutate, isPending } = useReschedule(emailId)
  const date = new Date(scheduledAt)
  const minutes = Math.round((date.getTime() - useNow().getTime()) / 60_000)
  const relative = new Intl.RelativeTimeFormat(i18n.language)
  const time =
    minutes >= 24 * hour
      ? date.toLocaleString(i18n.language, {
          weekday: 'short',
          month: 'short',
          day: 'numeric',
          hour: 'numeric',
          minute: '2-digit',
        })
      : Math.abs(minutes) < hour
        ? relative.format(minutes, 'minute')
        : relative.format(Math.round(minutes / hour), 'hour')
  return (
    <>
      <button
        type="button"
        title={t('email.list.clickToReschedule', 'Click to reschedule')}
        disabled={isPending}
        onClick={() => setChoosing(true)}
        className="tnum rounded-full bg-teal-soft px-2 text-xs leading-5 text-teal-text hover:underline"
      >
        {time}
      </button>
      {isChoosing && (
        <MomentDialog
          title={t('reschedule', 'Change time')}
          action={t('reschedule', 'Change time')}
          first={date}
          onChoose={mutate}
          onClose={() => setChoosing(false)}
        />
      )}
    </>
  )
}
