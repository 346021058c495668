/*
 * Draws the menu for the library as a whole, with a separate tidy-up button beside it for people
 * who can edit. The statistics query feeds the badge on that button. Administrators also get two
 * switches, which read and write the workspace's 'assets' settings directly, so the menu keeps no
 * copy of them.
 */
import { useQuery } from '@tanstack/react-query'
import { BrushCleaning, LayoutDashboard } from 'lucide-react'
import { useNavigate } from 'react-router'
import { reviewAddress } from '~/modules/files/services/libraryFile'
import { dashboardStatsQuery, untidyCount } from '~/modules/files/services/libraryStats'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { useTrashEntry } from '~/shared/records/useTrashEntry'
import { Button } from '~/shared/ui/Button'
import { CountBadge } from '~/shared/ui/CountBadge'
import { MoreMenu } from '~/shared/ui/MoreMenu'

/** Leads to what is about the whole library. Administrators also say what the workspace asks for before files leave it. */
export function LibraryMenu({ canEdit }: { canEdit: boolean }) {
  const { t } = useTranslation('files')
  const navigate = useNavigate()
  const { isAdmin } = useUserRole()
  const trash = useTrashEntry('asset')
  const { settings, save } = useWorkspaceSettings('assets')
  // The statistics serve the badge alone, so they are not fetched for somebody who cannot edit and
  // would not see it.
  const { data: stats } = useQuery({ ...dashboardStatsQuery(useWorkspaceId()), enabled: canEdit })
  // Stays undefined until the statistics have arrived, which the badge tells apart from a count:
  // neither undefined nor 0 shows one.
  const count = stats && untidyCount(stats)
  const tidyUp = t('tidyUp', 'Tidy up')
  const item = (key: string, label: string) => ({
    label,
    checked: settings[key] === true,
    // Only a stored true counts as on. A setting that was never saved is therefore written as true
    // at the first choice, and a true one as false.
    onSelect: () => save.mutate({ [key]: settings[key] !== true }),
  })
  // The button is hidden on screens below the lg width, so the same step also stands in the menu,
  // where it can be reached at any width.
  return (
    <>
      {canEdit && (
        <span className="max-lg:hidden">
          <Button variant="ghost" icon={BrushCleaning} onClick={() => void navigate(reviewAddress('details'))}>
            {tidyUp}
            {count !== undefined && count > 0 && <CountBadge count={count} />}
          </Button>
        </span>
      )}
      <MoreMenu
        entries={[
          { label: t('nav:libraryOverview', 'Overview'), icon: LayoutDashboard, href: '/brand/dam' },
          canEdit && { label: tidyUp, icon: BrushCleaning, href: reviewAddress('details') },
          trash,
          ...(isAdmin
            ? [
                { heading: t('forAllFiles', 'For all files without rules of their own') },
                item('downloadApprovalRequired', t('downloadApproval', 'Downloads need approval')),
                item('shareApprovalRequired', t('shareApproval', 'Sharing needs approval')),
              ]
            : []),
        ]}
      />
    </>
  )
}
