/*
 * Shows a card with the deals that are due to close, each row leading to its deal. The query
 * depends on the workspace and on today, and QueryView stands between it and the rows: it gets the
 * skeleton and the error title, and the list is drawn from the loaded answer. The size of the
 * widget decides how many rows there are and whether they show a stage.
 */
import { useQuery } from '@tanstack/react-query'
import { Handshake } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { dealAddress } from '~/shared/customers/deal'
import { StageName } from '~/modules/growth/services/StageName'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { Card } from '~/shared/ui/Card'
import { CardRow } from '~/shared/ui/CardRow'
import { nearDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Tag } from '~/shared/ui/Tag'
import { useToday } from '~/shared/ui/useToday'
import { closingDealsQuery } from './closingDealsQuery'
import { DealValueCell } from './DealValueCell'

/** The deals that somebody should speak about now. */
export function ClosingDealsWidget({ size = 'medium' }: PartProps) {
  const { t, i18n } = useTranslation('crm')
  // The same day goes into the query and into the wording of the dates, so the two can't disagree
  // about what is near.
  const today = useToday()
  // Which deals count as closing soon is decided in closingDealsQuery. The empty state below
  // speaks of 30 days in its own words, so the two have to be changed together.
  const query = useQuery(closingDealsQuery(useWorkspaceId(), today))
  // The count in the title comes from the answer, not from the rows drawn. Of 12 loaded deals a
  // large widget shows 8 and the other sizes 5; the link in the title leads to the rest. The small
  // size leaves the stage out, and narrow screens hide it at any size, which keeps room for the
  // name. The name is the part that shrinks and is cut off, while value and day keep their width.
  return (
    <Card
      title={t('deals.closing', 'Deals that close soon')}
      count={query.data?.count}
      open={{ href: '/customers/deals', label: t('deals.openAll', 'Open all deals') }}
    >
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('deals.closingFailed', 'Deals could not be loaded')}
        skeleton={<Skeleton size="panel" rows={4} />}
      >
        {({ deals }) =>
          deals.length === 0 ? (
            <EmptyState
              icon={Handshake}
              size="panel"
              title={t('deals.closingEmpty', 'No deal closes in the next 30 days')}
            />
          ) : (
            <ul className="pb-2">
              {deals.slice(0, size === 'large' ? 8 : 5).map((deal) => (
                <CardRow key={deal.id} href={dealAddress(deal.id)}>
                  <span className="min-w-0 flex-1 truncate">{deal.name}</span>
                  {size !== 'small' && (
                    <span className="flex max-sm:hidden">
                      <Tag>
                        <StageName stage={deal.stage} />
                      </Tag>
                    </span>
                  )}
                  <span className="min-w-18 shrink-0 text-end font-medium">
                    <DealValueCell deal={deal} />
                  </span>
                  <time
                    dateTime={deal.expected_close_date ?? undefined}
                    className="tnum w-20 shrink-0 text-end whitespace-nowrap text-xs text-muted-foreground"
                  >
                    {deal.expected_close_date && nearDay(deal.expected_close_date, i18n.language, today)}
                  </time>
                </CardRow>
              ))}
            </ul>
          )
        }
      </QueryView>
    </Card>
  )
}
