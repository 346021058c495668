import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

/** The template that a design was made from has the last word on who else sees it. */
export function tellSharingDenied(): void {
  const { t } = translations
  showToast({
    kind: 'error',
    title: t('sharing:slidesShell.sharingDisabled', 'Sharing is disabled'),
    text: t('sharing:slidesShell.templateNoSharing', 'This template does not allow sharing.'),
  })
}
