import { CirclePause, CirclePlay, Eye, Pencil, Trash2 } from 'lucide-react'
import { openSupportView } from '~/modules/operators/services/openSupportView'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { roleLabels, workspaceRoles } from '~/packages/core/rights/roles'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { DeleteWorkspaceDialog, SuspendDialog } from './EndingDialogs'
import { PresetDialog } from './PresetDialog'
import { RenameWorkspaceDialog } from './RenameWorkspaceDialog'
import { useWorkspaceActions } from './useWorkspaceActions'
import type { ListedWorkspace } from './workspacesData'

type Workspace = Pick<
  ListedWorkspace,
  'id' | 'name' | 'slug' | 'platform_domain' | 'subdomain_suffix' | 'is_enterprise' | 'is_suspended'
>

export type WorkspaceDialog =
  | { kind: 'rename' | 'delete'; workspace: Workspace }
  | { kind: 'suspend' | 'preset'; workspaces: { id: string; name: string }[] }

/** What somebody may do to a workspace, in the list and on its record. */
export function useWorkspaceMenu(open: (dialog: WorkspaceDialog) => void): (workspace: Workspace) => MenuEntry[] {
  const { t } = useTranslation('admin')
  const { reactivate } = useWorkspaceActions()
  const areas = useOperatorAreas()
  const looksInside = opensArea(areas, 'support_views')
  const mayChange = opensArea(areas, 'workspaces')
  return (workspace) => [
    looksInside && {
      label: t('supportView.openIt', 'Open {{name}}', { name: workspace.name }),
      icon: Eye,
      onSelect: () => void openSupportView(workspace),
    },
    looksInside && {
      label: t('supportView.viewAs', 'View as'),
      icon: Eye,
      entries: workspaceRoles.map((role) => ({
        label: t(roleLabels[role].key, roleLabels[role].english),
        onSelect: () => void openSupportView(workspace, { role }),
      })),
    },
    'line',
    mayChange && {
      label: t('workspaces.renameIt', 'Rename…'),
      icon: Pencil,
      onSelect: () => open({ kind: 'rename', workspace }),
    },
    mayChange &&
      (workspace.is_suspended
        ? {
            label: t('workspaces.reactivate', 'Reactivate'),
            icon: CirclePlay,
            onSelect: () => reactivate.mutate(workspace),
          }
        : {
            label: t('workspaces.suspendIt', 'Suspend…'),
            icon: CirclePause,
            onSelect: () => open({ kind: 'suspend', workspaces: [workspace] }),
          }),
    'line',
    mayChange && {
      label: t('workspaces.deleteIt', 'Delete…'),
      icon: Trash2,
      danger: true,
      onSelect: () => open({ kind: 'delete', workspace }),
    },
  ]
}

export function WorkspaceDialogs({ dialog, onClose }: { dialog: WorkspaceDialog | undefined; onClose: () => void }) {
  if (dialog?.kind === 'rename') return <RenameWorkspaceDialog workspace={dialog.workspace} onClose={onClose} />
  if (dialog?.kind === 'delete') return <DeleteWorkspaceDialog workspace={dialog.workspace} onClose={onClose} />
  if (dialog?.kind === 'suspend') return <SuspendDialog workspaces={dialog.workspaces} onClose={onClose} />
  if (dialog?.kind === 'preset') return <PresetDialog workspaces={dialog.workspaces} onClose={onClose} />
  return null
}
