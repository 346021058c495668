import { useQuery } from '@tanstack/react-query'
import { Plus, Truck } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BillsPage } from '~/modules/finance/services/bills/BillsPage'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { NewSupplierDialog } from './NewSupplierDialog'
import { Stars } from './SupplierCells'
import { supplierColumns } from './supplierColumns'
import { supplierList } from './suppliers'
import { suppliersPageQuery } from './suppliersData'

export function SuppliersScreen() {
  const { t } = useTranslation('bills')
  const control = useRecordList(supplierList)
  const { state, openNew, closeNew, showNewest, newWith } = control
  const page = useQuery(suppliersPageQuery(useWorkspaceId(), state))
  const canEdit = useModuleAccess().canAccess('finance', 'contribute')
  const add = canEdit && (
    <HeaderButton icon={Plus} label={t('suppliers.newTitle', 'New Supplier')} onClick={() => openNew()} />
  )
  return (
    <BillsPage actions={add}>
      <ListBar control={control} searchLabel={t('suppliers.search', 'Search suppliers')} columns={supplierColumns} />
      <RecordTable
        control={control}
        query={page}
        columns={supplierColumns}
        label={t('tabs.suppliers', 'Suppliers')}
        nameOf={({ name }) => name}
        listRow={({ id, name, category, company, rating }) => ({
          href: `${supplierList.href}/${id}`,
          mark: <Avatar name={name} url={company?.logo_url} size={36} shape="square" />,
          title: name,
          detail: category,
          badge: <Stars rating={rating} />,
        })}
        empty={
          <EmptyState
            icon={Truck}
            title={t('suppliers.empty', 'No suppliers yet')}
            text={t(
              'suppliers.use',
              'See what you spend with each supplier, how they do, and when their contracts end',
            )}
            actions={add}
          />
        }
        noMatch={t('suppliers.noMatch', 'No suppliers match')}
        failed={t('suppliers.failed', 'Suppliers could not be loaded')}
      />
      {newWith !== undefined && <NewSupplierDialog onClose={closeNew} onCreated={showNewest} />}
    </BillsPage>
  )
}
