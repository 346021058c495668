/*
 * Draws one list item for something that comes over from elsewhere. Its callers pass a status,
 * plain numbers, an optional problem and an optional action; the row turns them into a badge, a
 * progress bar, one line of facts, a list of names and a message. It holds no state and starts no
 * request, so a button arrives ready made in `action` and its effect is the caller's affair.
 * Whatever is absent, zero or empty leaves out its own part of the row, while the title and the
 * badge are there in all cases.
 */
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Progress } from '~/shared/ui/Progress'
import { StatusBadge } from '~/shared/ui/StatusBadge'

type Props = {
  title: string
  status: string | null
  /**
   * Counted in the same unit as `total`, because the bar is filled by `done / total`. Failures are
   * shown beside it and are not added to it here.
   */
  done: number
  total: number
  failed: number
  /** The names of what could not be brought over, as far as they are known. */
  failedNames?: string[] | null
  /** The page that says how it went. */
  href?: string
  startedAt: string | null
  notes?: string | null
  problem: string | null
  /** What can be done about it. */
  action?: ReactNode
}

/** The page behind the row has all of them. */
const mostNames = 10

/** How far something is that comes over from elsewhere. */
export function HistoryRow({
  title,
  status,
  done,
  total,
  failed,
  failedNames,
  href,
  startedAt,
  notes,
  problem,
  action,
}: Props) {
  const { t, i18n } = useTranslation('ui-settings')
  const reason = useStoredRefusal(problem)
  // `pending` and `approved` share one label, as do `running` and `in_progress`. The loose key
  // type lets any string index this map, so the compiler does not point out a status that has no
  // label here.
  const names: Record<string, string> = {
    none: t('migrationHistory.status.none', 'Still at Glimmora'),
    pending: t('migrationHistory.status.pending', 'Begins soon'),
    approved: t('migrationHistory.status.pending', 'Begins soon'),
    running: t('migrationHistory.status.running', 'Under way'),
    in_progress: t('migrationHistory.status.running', 'Under way'),
    completed: t('migrationHistory.status.completed', 'Brought over'),
    failed: t('migrationHistory.status.failed', 'Stopped'),
    cancelled: t('migrationHistory.status.cancelled', 'Taken back'),
  }
  const state = status ?? 'none'
  const day = new Intl.DateTimeFormat(i18n.language, { dateStyle: 'medium' })
  // Entries may be false, null or empty, and `filter(Boolean)` drops those before the join. With
  // done 3, total 8, failed 1, no start and no notes the line reads "3 of 8 · 1 could not be
  // brought over". A total of 0 leaves out the count and also the bar, so nothing is divided by
  // zero.
  const facts = [
    total > 0 && t('migrationHistory.progress', '{{done}} of {{total}}', { done, total }),
    failed > 0 && t('migrationHistory.failed', '{{failed}} could not be brought over', { failed }),
    startedAt && day.format(new Date(startedAt)),
    notes,
  ]
  return (
    <li className="flex items-start gap-3 py-3 text-sm">
      <div className="grid min-w-0 flex-1 gap-1.5">
        <p className="flex flex-wrap items-center gap-2 font-medium">
          {title}
          <StatusBadge status={state} label={names[state]} />
        </p>
        {total > 0 && state !== 'completed' && state !== 'cancelled' && <Progress label={title} value={done / total} />}
        <p className="text-xs text-muted-foreground">{facts.filter(Boolean).join(' · ')}</p>
        {failedNames && failedNames.length > 0 && (
          <ul className="list-disc ps-4 text-xs text-muted-foreground">
            {failedNames.slice(0, mostNames).map((name) => (
              <li key={name} className="wrap-anywhere">
                {name}
              </li>
            ))}
          </ul>
        )}
        {href && failed > 0 && (
          <Link
            to={href}
            className="touch-target relative justify-self-start text-xs font-medium text-primary-text hover:underline"
          >
            {t('migrationHistory.howItWent', 'How it went')}
          </Link>
        )}
        {reason && <p className="text-xs text-red-text">{reason}</p>}
      </div>
      {action}
    </li>
  )
}
