import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Option } from '~/shared/ui/options'

export function useTicketCategories(): Option[] {
  const { t } = useTranslation('support')
  return [
    { value: 'general', label: t('ticketBoard.general', 'General') },
    { value: 'billing', label: t('ticketBoard.billing', 'Billing') },
    { value: 'technical', label: t('ticketBoard.technical', 'Technical') },
    { value: 'feature_request', label: t('ticketBoard.featureRequest', 'Feature Request') },
    { value: 'bug', label: t('ticketBoard.bug', 'Bug') },
    { value: 'other', label: t('ticketBoard.other', 'Other') },
  ]
}
