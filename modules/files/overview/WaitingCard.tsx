/*
 * Turns the library's counts into a short list of open decisions, each row leading to the page
 * where it is dealt with. Until the counts arrive a skeleton stands under the same title. After
 * that, rows with a count of zero are dropped, and a sentence takes the place of the list when
 * none is left.
 */
import { CalendarClock, CircleAlert, History, Stamp, Tags, type LucideIcon } from 'lucide-react'
import { Link } from 'react-router'
import { reviewAddress } from '~/modules/files/services/libraryFile'
import type { DamDashboardStats } from '~/modules/files/services/libraryStats'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Card } from '~/shared/ui/Card'
import { CountBadge } from '~/shared/ui/CountBadge'
import { Skeleton } from '~/shared/ui/Skeleton'

/** What somebody has to decide, each with the page on which that is done. */
export function WaitingCard({ stats }: { stats: DamDashboardStats | undefined }) {
  const { t } = useTranslation('tidy')
  // Past this return `stats` is known to be there, so the rows can add and compare its counts
  // without further checks.
  if (!stats)
    return (
      <Card title={t('waits.title', 'Waiting for a decision')}>
        <Skeleton size="panel" rows={2} />
      </Card>
    )
  // Each row holds icon, label, count and address, in the order in which the filter and the list
  // below take them apart. Ended and soon ending files share one row: 3 ending and 2 ended show as
  // 5. Two rows lead to the same address, which is why the list uses the label as its key, and
  // labels have to differ.
  const rows: [LucideIcon, string, number, string][] = [
    [Tags, t('waits.details', 'Files without details'), stats.assets_missing_metadata_count, reviewAddress('details')],
    [History, t('waits.outdated', 'Outdated files'), stats.outdated_count, reviewAddress('review')],
    [
      CalendarClock,
      t('waits.ending', 'Files past their last day, or close to it'),
      stats.expiring_soon_count + stats.expired_count,
      reviewAddress('review'),
    ],
    [Stamp, t('waits.approvals', 'Files waiting for approval'), stats.pending_count, '/essentials/flow/approvals'],
    [CircleAlert, t('waits.unread', 'Files that AI could not read'), stats.processing_errors_count, '/intelligence/kb'],
  ]
  const waiting = rows.filter(([, , count]) => count > 0)
  return (
    <Card title={t('waits.title', 'Waiting for a decision')}>
      {waiting.length === 0 ? (
        <p className="px-4 pb-4 text-sm text-muted-foreground">
          {t('waits.nothing', 'Nothing. Your library is tidy.')}
        </p>
      ) : (
        <ul className="pb-2">
          {waiting.map(([Icon, label, count, href]) => (
            <li key={label}>
              <Link
                to={href}
                className="ring-inset-focus mx-2 flex h-10 items-center gap-3 rounded-sm px-2 text-sm hover:bg-hover"
              >
                <Icon size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
                <span className="min-w-0 flex-1 truncate">{label}</span>
                <CountBadge count={count} />
              </Link>
            </li>
          ))}
        </ul>
      )}
    </Card>
  )
}
