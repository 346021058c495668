import { useQuery } from '@tanstack/react-query'
import { Printer } from 'lucide-react'
import { useLocation } from 'react-router'
import { PrintState } from '~/modules/brand/services/PrintState'
import { buyerOf, goodsOf, sumOf, usePrintFile } from '~/modules/brand/services/printOrders'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Moment } from '~/shared/ui/Moment'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { printOrderColumns } from './printOrderColumns'
import { printOrderList } from './printOrders'
import { printOrdersPageQuery, shopNamesQuery } from './printOrdersData'

/** What customers have ordered in print, in all shops. */
export function PrintOrdersScreen() {
  const { t, i18n } = useTranslation('salesPortal')
  const workspaceId = useWorkspaceId()
  const control = useRecordList(printOrderList)
  const file = usePrintFile()
  const { data: shops = [] } = useQuery(shopNamesQuery(workspaceId))
  const isWithCustomers = useLocation().pathname.startsWith('/customers')
  const columns = printOrderColumns(
    i18n.language,
    isWithCustomers ? '/customers/sales/portals/shop' : '/brand/portals/sales',
    file.mutate,
  )
  const title = t('nav:printOrders', 'Print Orders')
  return (
    <Page title={title} ground="sheet" scrolls={false}>
      <ListBar
        control={control}
        searchLabel={t('print.search', 'Search print orders')}
        columns={columns}
        options={{ shop: shops.map(({ id, name }) => ({ value: id, label: name })) }}
      />
      <RecordTable
        control={control}
        query={useQuery(printOrdersPageQuery(workspaceId, control.state))}
        columns={columns}
        label={title}
        nameOf={goodsOf}
        listRow={(order) => ({
          onOpen: order.print_file_url ? () => file.mutate(order.id) : undefined,
          title: goodsOf(order),
          end: sumOf(order, i18n.language),
          detail: (
            <>
              <Moment value={order.created_at} />
              {[buyerOf(order), order.fulfilment_error].map((part) => part && ` · ${part}`)}
            </>
          ),
          badge: <PrintState status={order.status} />,
        })}
        empty={
          <EmptyState
            icon={Printer}
            title={t('print.none', 'No print orders yet')}
            text={t('print.noneText', 'What customers order in print from the templates of your shops appears here')}
          />
        }
        noMatch={t('print.noMatch', 'No print orders match')}
        failed={t('print.notLoaded', 'Print orders could not be loaded')}
      />
    </Page>
  )
}
