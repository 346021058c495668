import { useQuery } from '@tanstack/react-query'
import { Boxes, Download, Plus, Settings } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { StockPage } from '~/modules/stock/services/erp/StockPage'
import { useStockRights } from '~/shared/stock/useStockRights'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { IconButton } from '~/shared/ui/IconButton'
import { itemColumns, Quantity } from './itemColumns'
import { itemList } from './stock'
import { itemsPageQuery } from './stockData'
import { useExportItems } from './useExportItems'

export function InventoryScreen() {
  const { t } = useTranslation('erp')
  const navigate = useNavigate()
  const control = useRecordList(itemList)
  const page = useQuery(itemsPageQuery(useWorkspaceId(), control.state))
  const { canEdit } = useStockRights()
  const exporting = useExportItems(control.state)
  const add = canEdit && (
    <HeaderButton icon={Plus} label={t('newItem', 'New Item')} onClick={() => void navigate(`${itemList.href}/new`)} />
  )
  return (
    <StockPage
      actions={
        <>
          <IconButton
            icon={Download}
            label={t('export', 'Export as CSV')}
            loading={exporting.isPending}
            onClick={() => exporting.mutate()}
          />
          <IconButton
            icon={Settings}
            label={t('settings.title', 'Stock settings')}
            onClick={() => void navigate('/erp/settings')}
          />
          {add}
        </>
      }
    >
      <ListBar control={control} searchLabel={t('searchItems', 'Search items')} columns={itemColumns} />
      <RecordTable
        control={control}
        query={page}
        columns={itemColumns}
        label={t('nav:inventory', 'Inventory')}
        nameOf={({ name }) => name}
        listRow={(item) => ({
          href: `${itemList.href}/${item.id}`,
          mark: <Avatar name={item.name} size={36} shape="square" />,
          title: item.name,
          detail: item.sku ?? item.category,
          end: <Quantity item={item} />,
        })}
        empty={
          <EmptyState
            icon={Boxes}
            title={t('noItemsYet', 'No items yet')}
            text={t('itemsUse', 'Know what you have, what is promised and what is on its way')}
            actions={add}
          />
        }
        noMatch={t('noItems', 'No items match')}
        failed={t('itemsFailed', 'Items could not be loaded')}
      />
    </StockPage>
  )
}
