import { useInfiniteQuery } from '@tanstack/react-query'
import { ArrowDown, ArrowUp } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Amount, Count } from '~/modules/finance/services/cells'
import { LineTable } from '~/modules/finance/services/lines/LineTable'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { classes } from '~/shared/ui/classes'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { causeOf, movementTypes } from './stock'
import { movementsQuery } from './stockData'

/** Each movement with its cause and what there was after it, the latest first. */
export function ItemMovements({ itemId }: { itemId: string }) {
  const { t, i18n } = useTranslation('erp')
  const currency = useBaseCurrency()
  const query = useInfiniteQuery(movementsQuery(itemId))
  const typeOf = (type: string) => {
    const label = Object.entries(movementTypes).find(([name]) => name === type)?.[1]
    return label ? t(label.key, label.english) : type
  }
  const day = new Intl.DateTimeFormat(i18n.language, { month: 'short', day: 'numeric', year: 'numeric' })
  return (
    <PageSection title={t('movements', 'Movements')}>
      <QueryView query={query} size="panel">
        {({ pages }) =>
          pages[0]?.length === 0 ? (
            <EmptyLine>{t('noMovements', 'Nothing has come or gone yet')}</EmptyLine>
          ) : (
            <LineTable
              label={t('movements', 'Movements')}
              heads={[
                t('day', 'Day'),
                t('movement', 'Movement'),
                t('quantity', 'Quantity'),
                t('unitCost', 'Unit cost'),
                t('balance', 'Balance'),
                t('cause', 'Cause'),
              ]}
              rows={pages.flat().map((move) => {
                const cause = causeOf(move)
                return {
                  id: move.id,
                  cells: [
                    day.format(new Date(move.occurred_at)),
                    <StatusBadge
                      key="type"
                      status={move.movement_type}
                      label={typeOf(move.movement_type)}
                      variant="neutral"
                      showDot={false}
                    />,
                    <Delta key="quantity" value={move.qty_delta} />,
                    move.unit_cost === null ? '—' : <Amount key="cost" value={move.unit_cost} currency={currency} />,
                    <Count key="balance" value={move.balance} />,
                    <span key="cause">
                      {cause ? (
                        <TextLink to={cause.href}>{t(cause.label.key, cause.label.english)}</TextLink>
                      ) : (
                        (move.notes ?? '—')
                      )}
                      {move.location && (
                        <span className="block text-xs text-subtle-foreground">{move.location.name}</span>
                      )}
                    </span>,
                  ],
                }
              })}
            />
          )
        }
      </QueryView>
      {query.hasNextPage && (
        <Button size="sm" variant="ghost" loading={query.isFetchingNextPage} onClick={() => void query.fetchNextPage()}>
          {t('earlier', 'Show earlier ones')}
        </Button>
      )}
    </PageSection>
  )
}

function Delta({ value }: { value: number }) {
  const isIn = value >= 0
  const Arrow = isIn ? ArrowUp : ArrowDown
  return (
    <span className={classes('inline-flex items-center gap-1', isIn ? 'text-green-text' : 'text-red-text')}>
      <Arrow size={14} aria-hidden />
      <bdi dir="ltr">
        {isIn && '+'}
        <Count value={value} />
      </bdi>
    </span>
  )
}
