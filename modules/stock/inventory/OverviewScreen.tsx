import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { Amount, ShortDay } from '~/modules/finance/services/cells'
import { ErpStatusBadge } from '~/shared/stock/ErpStatusBadge'
import { StockPage } from '~/modules/stock/services/erp/StockPage'
import { EmptyLine } from '~/modules/finance/services/PageSection'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { useSumFigure } from '~/shared/records/MoneySums'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Card } from '~/shared/ui/Card'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { QueryView } from '~/shared/ui/QueryView'
import { overviewQuery } from './stockData'

/** What the stock is worth, and which orders are open. */
export function OverviewScreen() {
  const { t, i18n } = useTranslation('erp')
  const overview = useQuery(overviewQuery(useWorkspaceId()))
  const base = useBaseCurrency()
  const sumFigure = useSumFigure()
  const sums = overview.data?.sums
  const sumOf = (kind: string) => {
    if (!sums) return undefined
    const found: Record<string, number> = {}
    for (const { kind: own, currency, amount } of sums) {
      if (own === kind) found[currency ?? base] = (found[currency ?? base] ?? 0) + (amount ?? 0)
    }
    return found
  }
  return (
    <StockPage scrolls>
      <div className="pt-3">
        <FigureStrip
          figures={[
            sumFigure(t('overview.value', 'Stock value'), sumOf('stock')),
            sumFigure(t('overview.sales', 'Open sales orders'), sumOf('sales')),
            sumFigure(t('overview.purchases', 'Open purchase orders'), sumOf('purchase')),
            {
              label: t('overview.low', 'Items running out'),
              value: sums?.find(({ kind }) => kind === 'low')?.entry_count.toLocaleString(i18n.language),
            },
          ]}
        />
      </div>
      <div className="px-4 pb-8 md:px-6">
        <QueryView query={overview} errorTitle={t('overview.failed', 'The overview could not be loaded')}>
          {({ sales, purchases }) => (
            <div className="grid gap-4 lg:grid-cols-2">
              <div className="lg:col-span-2">
                <ValueByCategory sums={sums ?? []} currency={base} />
              </div>
              <OpenOrders
                title={t('overview.sales', 'Open sales orders')}
                href="/erp/sales-orders"
                domain="sales"
                orders={sales.map((order) => ({
                  ...order,
                  name: order.company?.name ?? order.customer_name ?? order.order_number,
                  expected: order.expected_ship_date,
                }))}
              />
              <OpenOrders
                title={t('overview.purchases', 'Open purchase orders')}
                href="/erp/purchasing"
                domain="purchase"
                orders={purchases.map((order) => ({
                  ...order,
                  name: order.company?.name ?? order.supplier_name ?? order.po_number,
                  expected: order.expected_date,
                }))}
              />
            </div>
          )}
        </QueryView>
      </div>
    </StockPage>
  )
}

type Sum = { kind: string; name: string | null; amount: number | null }

function ValueByCategory({ sums, currency }: { sums: Sum[]; currency: string }) {
  const { t } = useTranslation('erp')
  const rows = sums
    .filter(({ kind }) => kind === 'stock')
    .map(({ name, amount }) => ({ name: name ?? '—', amount: amount ?? 0 }))
    .toSorted((one, other) => other.amount - one.amount)
  const most = Math.max(...rows.map(({ amount }) => amount), 1)
  return (
    <Card title={t('overview.byCategory', 'Stock value by category')}>
      <div className="px-4 pb-4">
        {rows.length === 0 ? (
          <EmptyLine>{t('overview.nothing', 'Nothing is in stock')}</EmptyLine>
        ) : (
          <ul className="grid gap-2 text-sm">
            {rows.slice(0, 10).map(({ name, amount }) => (
              <li key={name} className="grid grid-cols-[minmax(80px,160px)_1fr_auto] items-center gap-3">
                <span className="truncate">{name}</span>
                <span className="h-3 rounded-xs bg-muted">
                  <span className="block h-full rounded-xs bg-primary" style={{ width: `${(amount / most) * 100}%` }} />
                </span>
                <Amount value={amount} currency={currency} />
              </li>
            ))}
          </ul>
        )}
      </div>
    </Card>
  )
}

type Open = {
  id: string
  name: string | null
  status: string
  expected: string | null
  total: number
  currency: string
}
type OpenProps = { title: string; href: string; domain: string; orders: Open[] }

function OpenOrders({ title, href, domain, orders }: OpenProps) {
  const { t } = useTranslation('erp')
  return (
    <Card title={title} open={{ href, label: t('overview.all', 'Show all') }}>
      <ul className="px-2 pb-2 text-sm">
        {orders.length === 0 && (
          <li className="px-2 pb-2">
            <EmptyLine>{t('overview.noOrders', 'No open orders')}</EmptyLine>
          </li>
        )}
        {orders.map(({ id, name, status, expected, total, currency }) => (
          <li key={id}>
            <Link to={`${href}/${id}`} className="flex min-h-9 items-center gap-3 rounded-sm px-2 hover:bg-hover">
              <span className="min-w-0 flex-1 py-1">
                <span className="block truncate font-medium">{name}</span>
                <span className="block text-xs text-muted-foreground sm:hidden">
                  <ShortDay day={expected} />
                </span>
              </span>
              <ErpStatusBadge domain={domain} status={status} />
              <span className="max-sm:hidden">
                <ShortDay day={expected} />
              </span>
              <Amount value={total} currency={currency} />
            </Link>
          </li>
        ))}
      </ul>
    </Card>
  )
}
