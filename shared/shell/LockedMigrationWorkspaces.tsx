import { Lock } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isUnderWay } from '~/shared/moving/migration'
import type { LegacyWorkspace } from '~/shared/moving/migrationData'
import { useLegacyWorkspaces } from '~/shared/moving/useLegacyWorkspaces'
import { MenuSection } from '~/shared/ui/MenuSection'

/** The part of the switcher with workspaces that are still at the old platform. They do not open; a click brings them over. */
export function LockedMigrationWorkspaces({ onLockedClick }: { onLockedClick: (workspace: LegacyWorkspace) => void }) {
  const { t } = useTranslation('migration')
  const { data } = useLegacyWorkspaces()
  // Those on their way stand in the line above the page.
  const locked =
    data?.workspaces.filter(({ migrationStatus: status }) => status !== 'completed' && !isUnderWay(status)) ?? []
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
