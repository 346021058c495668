import { PhoneOff } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'

/** Stands where a company would order what the platform pays, before an operator has opened that. */
export function TelephonyNotOpen() {
  const { t } = useTranslation('calls')
  return (
    <EmptyState
      icon={PhoneOff}
      size="panel"
      title={t('phone.notOpen', 'Telephony isn’t open yet for your company')}
      text={t(
        'numbers.notOpenText',
        'Calls, numbers and SMS cost money, so whoever runs the platform opens them for each company. Ask them to open yours',
      )}
    />
  )
}
