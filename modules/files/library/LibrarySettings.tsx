/*
 * Offers two workspace-wide approval switches in a menu, read from and saved to the 'assets'
 * settings; it does not check the role itself, so whoever renders it decides who sees it.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { MoreMenu } from '~/shared/ui/MoreMenu'

/** What the workspace asks for before files leave it, for administrators. */
export function LibrarySettings() {
  const { t } = useTranslation('files')
  const { settings, save } = useWorkspaceSettings('assets')
  const item = (key: string, label: string) => ({
    label,
    checked: settings[key] === true,
    // Writes the opposite of what is shown, and sends this one key alone. Anything but true, a
    // missing value included, becomes true.
    onSelect: () => save.mutate({ [key]: settings[key] !== true }),
  })
  return (
    <MoreMenu
      entries={[
        { heading: t('forAllFiles', 'For all files without rules of their own') },
        item('downloadApprovalRequired', t('downloadApproval', 'Downloads need an approval')),
        item('shareApprovalRequired', t('shareApproval', 'Sharing needs an approval')),
      ]}
    />
  )
}
