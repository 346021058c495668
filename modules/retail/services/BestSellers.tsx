import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Card } from '~/shared/ui/Card'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { bestSellersQuery, type Days } from './figuresData'
import type { Venue } from './venue'

type Props = { venue: Venue; days: Days; title: string; count?: number }

/** What sold best on some days, with how many and for how much. */
export function BestSellers({ venue, days, title, count }: Props) {
  const { t, i18n } = useTranslation('shop')
  const query = useQuery(bestSellersQuery(venue, days, count))
  return (
    <Card title={title}>
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('bestSellers.failed', 'The best sellers could not be loaded')}
        empty={
          <p className="px-4 pb-4 text-sm text-muted-foreground">
            {t('bestSellers.none', 'Nothing has been sold yet')}
          </p>
        }
      >
        {(items) => (
          <ol className="px-4 pb-3 text-sm">
            {items.map(({ name, quantity, revenue }) => (
              <li key={name} className="flex h-9 items-center gap-3">
                <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
                <span className="tnum text-muted-foreground">
                  {t('bestSellers.sold', '{{count}} sold', { count: quantity })}
                </span>
                <span className="tnum w-20 text-end">{writeExactly(revenue, venue.currency, i18n.language)}</span>
              </li>
            ))}
          </ol>
        )}
      </QueryView>
    </Card>
  )
}
