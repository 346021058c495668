import { useQuery } from '@tanstack/react-query'
import { CircleCheck, ClipboardList, Hammer, RefreshCw, ShoppingCart } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { Count } from '~/modules/finance/services/cells'
import { itemAddress } from '~/modules/stock/services/erp/items'
import { StockPage } from '~/modules/stock/services/erp/StockPage'
import { useStockRights } from '~/shared/stock/useStockRights'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { RecordLink } from '~/shared/ui/RecordLink'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { planRequirements, type Requirement } from './stockData'

type Row = Requirement & { id: string }

/** What has to be bought or made, so that all orders can be served. It is worked out when somebody asks. */
export function PlanningScreen() {
  const { t } = useTranslation('erp')
  const workspaceId = useWorkspaceId()
  // It stays until somebody asks anew, also while one orders from here.
  const plan = useQuery({
    queryKey: ['erp-mrp-plan', workspaceId],
    queryFn: () => planRequirements(workspaceId),
    enabled: false,
    retry: false,
    gcTime: Infinity,
  })
  const start = () => void plan.refetch()
  const run = (
    <HeaderButton
      icon={RefreshCw}
      label={plan.data ? t('planning.again', 'Run again') : t('planning.run', 'Run planning')}
      disabled={plan.isFetching}
      onClick={start}
    />
  )
  const rows = plan.data?.map((row) => ({ ...row, id: row.item_id }))
  return (
    <StockPage actions={run}>
      {plan.isError && !plan.isFetching ? (
        <ErrorState title={t('planning.failed', 'The planning could not be run')} onRetry={start} />
      ) : !rows ? (
        <EmptyState
          icon={ClipboardList}
          title={t('planning.title', 'What do you need?')}
          text={t('planning.use', 'Planning looks at orders, stock, reorder points and bills of materials')}
          actions={
            <Button variant="primary" icon={RefreshCw} loading={plan.isFetching} onClick={start}>
              {t('planning.run', 'Run planning')}
            </Button>
          }
        />
      ) : rows.length === 0 ? (
        <EmptyState
          icon={CircleCheck}
          title={t('planning.enough', 'There is enough of everything')}
          text={t('planning.enoughText', 'All orders can be fulfilled, and nothing falls below its reorder point')}
        />
      ) : (
        <Requirements rows={rows} />
      )}
    </StockPage>
  )
}

function Requirements({ rows }: { rows: Row[] }) {
  const { t } = useTranslation('erp')
  const quantity = (id: 'qty_on_hand' | 'demand' | 'qty_on_order' | 'projected' | 'reorder_point', label: string) => ({
    id,
    label,
    width: 104,
    isEnd: true,
    cell: (row: Row) => <Count value={row[id] ?? 0} />,
  })
  return (
    <DataTable
      label={t('tabs.planning', 'Planning')}
      rows={rows}
      nameOf={({ name }) => name}
      columns={[
        {
          id: 'name',
          label: t('item', 'Item'),
          width: 200,
          grow: 2,
          cell: ({ item_id, name }) => (
            <span className="font-medium">
              <RecordLink name={name} href={itemAddress(item_id)} hasMark={false} />
            </span>
          ),
        },
        quantity('qty_on_hand', t('onHand', 'On hand')),
        quantity('qty_on_order', t('onOrder', 'On order')),
        quantity('demand', t('planning.demand', 'Needed')),
        {
          ...quantity('projected', t('planning.left', 'Left then')),
          cell: (row) => <Projected row={row} />,
          stays: true,
        },
        quantity('reorder_point', t('reorderPoint', 'Reorder point')),
        {
          id: 'suggested',
          label: t('planning.suggested', 'Suggested'),
          width: 112,
          isEnd: true,
          stays: true,
          cell: (row) => (
            <span className="font-medium">
              <Count value={row.suggested_qty} unit={row.uom} />
            </span>
          ),
        },
        {
          id: 'step',
          label: t('planning.step', 'Next step'),
          width: 128,
          grow: 0,
          stays: true,
          cell: (row) => <Step row={row} />,
        },
      ]}
      listRow={(row) => ({
        href: stepAddress(row),
        title: row.name,
        detail: t('planning.short', '{{left}} left, reorder point {{point}}', {
          left: row.projected,
          point: row.reorder_point ?? 0,
        }),
        end: <Count value={row.suggested_qty} unit={row.uom} />,
        badge: (
          <StatusBadge
            status={row.action}
            label={row.action === 'make' ? t('make', 'Make') : t('order', 'Order')}
            variant="blue"
          />
        ),
      })}
    />
  )
}

const Projected = ({ row }: { row: Row }) => (
  <span className="text-orange-text">
    <Count value={row.projected} />
  </span>
)

const stepAddress = ({ action, item_id, suggested_qty }: Row) =>
  `${action === 'make' ? '/erp/production?new' : '/erp/purchasing/new?'}&item=${item_id}&quantity=${suggested_qty}`

function Step({ row }: { row: Row }) {
  const { t } = useTranslation('erp')
  const navigate = useNavigate()
  const { canEdit } = useStockRights()
  if (!canEdit) return null
  const isMade = row.action === 'make'
  return (
    <Button size="sm" icon={isMade ? Hammer : ShoppingCart} onClick={() => void navigate(stepAddress(row))}>
      {isMade ? t('make', 'Make') : t('order', 'Order')}
    </Button>
  )
}
