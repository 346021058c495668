/*
 * Shows the expected close date of a deal, in red and with a note once latenessOf finds it late.
 * Whether a deal is late depends on its stage, its date, today and the stage mappings.
 * DealCloseDateCell fetches the mappings itself, while DealCloseDate takes them from its parent,
 * so a view with many deals can fetch them once and pass them down.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Deal } from '~/shared/customers/deal'
import type { StageMappings } from '~/shared/customers/dealStages'
import { useDealStageMappings } from '~/shared/customers/useDealStageMappings'
import { classes } from '~/shared/ui/classes'
import { shortDay, writeDay } from '~/shared/ui/days'
import { Tag } from '~/shared/ui/Tag'
import { Tooltip } from '~/shared/ui/Tooltip'
import { useToday } from '~/shared/ui/useToday'
import { latenessOf } from '~/modules/growth/services/deals/deals'

type Props = {
  /**
   * Two columns are enough, so a caller needn't load the whole deal.
   */
  deal: Pick<Deal, 'stage' | 'expected_close_date'>
  mappings: StageMappings
  /** On a card the note stands before the day, which is short. */
  isOnCard?: boolean
}

/**
 * The hook stands inside the markup but still runs on each render of this cell, so it mustn't be
 * put behind a condition.
 */
export const DealCloseDateCell = ({ deal }: Pick<Props, 'deal'>) => (
  <DealCloseDate deal={deal} mappings={useDealStageMappings()} />
)

/** When a deal is expected to close, and whether that has passed. */
export function DealCloseDate({ deal, mappings, isOnCard = false }: Props) {
  const { t, i18n } = useTranslation('crm')
  // Has to stay above the early return below, as hooks must run in the same order on each render.
  const today = useToday()
  const lateness = latenessOf(deal, today, mappings)
  // Without a date there is just a dash, set to the end on a card, where the day would stand.
  if (!deal.expected_close_date)
    return <span className={classes('text-subtle-foreground', isOnCard && 'block text-end')}>—</span>
  const count = lateness?.days ?? 0
  // A late deal gets one of two notes. A stale one has its days on the badge, such as "Stale 45d",
  // and advice in the tooltip; another says "Overdue" and leaves the number to the tooltip, where
  // 1 gives "1 day overdue." A deal that isn't late has no note.
  const note = lateness && (
    <Tooltip
      text={
        lateness.isStale
          ? t('deals.staleOverdueTitle', {
              defaultValue: '{{count}} days overdue — consider closing as Lost or updating the close date.',
              count,
            })
          : t('deals.overdueTitle', {
              defaultValue_one: '{{count}} day overdue.',
              defaultValue_other: '{{count}} days overdue.',
              count,
            })
      }
    >
      <span className="inline-flex">
        <Tag color="red">
          {lateness.isStale ? t('deals.staleBadge', 'Stale {{count}}d', { count }) : t('customers.overdue', 'Overdue')}
        </Tag>
      </span>
    </Tooltip>
  )
  // The day comes first in the markup in both layouts. On a card the reversed row puts the note
  // before it, and because the day is placed first, it is the note that wraps to a second line,
  // which the fixed height cuts off.
  return (
    <span
      className={classes(
        'tnum flex items-center gap-x-1.5 whitespace-nowrap',
        lateness && 'text-red-text',
        // Where both have no room beside a large amount, the note wraps out of sight.
        isOnCard && 'h-5 flex-row-reverse flex-wrap overflow-hidden',
      )}
    >
      <time dateTime={deal.expected_close_date}>
        {isOnCard
          ? shortDay(deal.expected_close_date, i18n.language, today)
          : writeDay(deal.expected_close_date, i18n.language)}
      </time>
      {note}
    </span>
  )
}
