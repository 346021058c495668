import { useTranslation } from '~/packages/core/languages/useTranslation'

/** What stands on the button that changes nothing. Beside "Cancel request", or a verb that reads so in another language, two buttons would say one thing. */
export function useWayBack(action: string | undefined) {
  const { t } = useTranslation('common')
  const cancel = t('cancel', 'Cancel')
  return action?.toLowerCase().startsWith(cancel.toLowerCase()) ? t('close', 'Close') : cancel
}
