import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'

/** Says why something is closed to people who only look at files. */
export function useMissingRight() {
  const { t } = useTranslation('files')
  return () =>
    showToast({
      kind: 'info',
      title: t('studio:permissionGate.disabledTooltip', "You don't have permission for this action"),
      text: t('askForRight', 'You can look at files and download them. An administrator can let you do more.'),
    })
}
