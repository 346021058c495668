import { PhoneOff } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'

/** Stands where the telephone provider would be asked, and says what is to be set. */
export function TelephonyNotConnected() {
  const { t } = useTranslation('calls')
  return (
    <EmptyState
      icon={PhoneOff}
      size="panel"
      title={t('phone.notConnected', 'Telephony is not connected')}
      text={t(
        'numbers.notConnectedText',
        'Whoever runs Zorvex sets TWILIO_ACCOUNT, TWILIO_KEY, TWILIO_KEY_SECRET and TWILIO_APP. The numbers you have work on this machine',
      )}
    />
  )
}
