import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { useTrashEntry } from '~/shared/records/useTrashEntry'
import { MoreMenu } from '~/shared/ui/MoreMenu'

/** Leads to what was deleted. Administrators also say what the workspace asks for before files leave it. */
export function LibraryMenu() {
  const { t } = useTranslation('files')
  const { isAdmin } = useUserRole()
  const trash = useTrashEntry('asset')
  const { settings, save } = useWorkspaceSettings('assets')
  const item = (key: string, label: string) => ({
    label,
    checked: settings[key] === true,
    onSelect: () => save.mutate({ [key]: settings[key] !== true }),
  })
  return (
    <MoreMenu
      entries={[
        trash,
        ...(isAdmin
          ? [
              { heading: t('forAllFiles', 'For all files without rules of their own') },
              item('downloadApprovalRequired', t('downloadApproval', 'Downloads need an approval')),
              item('shareApprovalRequired', t('shareApproval', 'Sharing needs an approval')),
            ]
          : []),
      ]}
    />
  )
}
