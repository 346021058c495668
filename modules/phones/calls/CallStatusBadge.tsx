import type { Call } from '~/modules/phones/services/calls/calls'
import { isMissed } from '~/modules/phones/services/calls/calls'
import { callStatusText, callStatusTone } from '~/modules/phones/services/calls/callStatus'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { shortDay } from '~/shared/ui/days'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useToday } from '~/shared/ui/useToday'

/** How a call ended, or when somebody wants to be called back. */
export function CallStatusBadge({ call }: { call: Pick<Call, 'type' | 'direction' | 'status' | 'callback_on'> }) {
  const { t, i18n } = useTranslation('calls')
  const today = useToday()
  const { status, callback_on: day } = call
  if (day) {
    const words =
      day <= today
        ? t('callBackToday', 'Call back today')
        : t('callBackDay', 'Call back {{day}}', { day: shortDay(day, i18n.language, today) })
    return <StatusBadge status="callback" label={words} variant="amber" />
  }
  if (call.type === 'voicemail')
    return <StatusBadge status="voicemail" label={t('voicemail', 'Voicemail')} variant="teal" />
  if (isMissed(call)) return <StatusBadge status="missed" label={t('missed', 'Missed')} variant="red" />
  const known = callStatusText(status)
  return (
    <StatusBadge status={status ?? ''} label={known && t(known.key, known.english)} variant={callStatusTone(status)} />
  )
}
