/*
 * Fills a panel with the notice that telephony is not connected, and hands the setting names of
 * `telephonySettings` to `MissingSettings`, so that what is needed is listed in one place and not
 * here.
 */
import { PhoneOff } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MissingSettings } from '~/shared/connections/MissingSettings'
import { EmptyState } from '~/shared/ui/EmptyState'
import { telephonySettings } from './telephonySettings'

/** Stands where the telephone provider would be asked. */
export function TelephonyNotConnected() {
  const { t } = useTranslation('calls')
  return (
    <EmptyState
      icon={PhoneOff}
      size="panel"
      title={t('phone.notConnected', 'Telephony is not connected')}
      text={t('numbers.ownStay', 'The numbers that you have stay as they are.')}
      actions={<MissingSettings settings={telephonySettings} />}
    />
  )
}
