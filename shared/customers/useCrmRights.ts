import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { showToast } from '~/shared/ui/showToast'

/** What the signed-in person may do with customer records. The database decides by the same levels. */
export function useCrmRights() {
  const { t } = useTranslation()
  const { canAccess } = useModuleAccess()
  return {
    canEdit: canAccess('crm', 'contribute'),
    canDeleteContacts: canAccess('crm', 'manage'),
    explainContactDeletion: () =>
      showToast({
        kind: 'info',
        duration: 12_000,
        title: t(
          'crm:i18n.contactDeletePermissionDenied',
          "You don't have permission to delete contacts. Only workspace admins or members with CRM ‘Manage’ access can delete them — ask an admin to delete this contact or to raise your CRM access.",
        ),
      }),
  }
}
