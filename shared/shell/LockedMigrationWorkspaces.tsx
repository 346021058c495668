import { useQuery } from '@tanstack/react-query'
import { Lock } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { MenuSection } from '~/shared/ui/MenuSection'
import { lockedWorkspacesQuery, type LockedWorkspace } from './lockedWorkspacesQuery'

/** The part of the switcher with workspaces that nobody has brought over yet. They do not open; a click says why. */
export function LockedMigrationWorkspaces({ onLockedClick }: { onLockedClick: (workspace: LockedWorkspace) => void }) {
  const { t } = useTranslation('migration')
  const { data: locked = [] } = useQuery(lockedWorkspacesQuery(useUserId()))
  if (locked.length === 0) return null
  const mark = (
    <span className="flex size-5 shrink-0 items-center justify-center rounded-[22%] bg-muted text-muted-foreground">
      <Lock size={12} aria-hidden />
    </span>
  )
  return (
    <MenuSection
      entries={[
        { heading: t('switcher.lockedSection', 'Locked Glimmora workspaces') },
        ...locked.map((workspace) => ({
          label: workspace.name,
          mark,
          isLocked: true,
          onSelect: () => onLockedClick(workspace),
        })),
      ]}
    />
  )
}
