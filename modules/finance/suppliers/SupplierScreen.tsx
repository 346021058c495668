import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Receipt, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useParams } from 'react-router'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Avatar } from '~/shared/ui/Avatar'
import { SupplierAnswers } from './SupplierAnswers'
import { SupplierCertificates } from './SupplierCertificates'
import { SupplierDetails } from './SupplierDetails'
import { SupplierNotes } from './SupplierNotes'
import { SupplierReviews } from './SupplierReviews'
import { SupplierSpend } from './SupplierSpend'
import { supplierList } from './suppliers'
import { supplierQuery, suppliersPageQuery } from './suppliersData'
import { useSupplierChanges } from './useSupplierChanges'

export function SupplierScreen() {
  const { t } = useTranslation('bills')
  const { id = '' } = useParams()
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const canEdit = useModuleAccess().canAccess('finance', 'contribute')
  const { update, remove } = useSupplierChanges()
  const askToDelete = async (name: string) => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete {{name}}?', { name }),
      text: t('suppliers.deleteText', 'Notes, reviews and certificates are deleted as well. Bills stay.'),
      action: t('common:delete', 'Delete'),
    })
    if (!isSure) return
    remove.mutate([id])
    void navigate(supplierList.href)
  }
  return (
    <RecordView
      query={useQuery(supplierQuery(workspaceId, id))}
      failed={t('suppliers.oneFailed', 'This supplier could not be loaded')}
      missing={t('suppliers.missing', 'This supplier no longer exists, or you do not have access')}
      list={supplierList}
    >
      {(supplier) => (
        <RecordPage
          kind="supplier"
          id={supplier.id}
          title={supplier.name}
          mark={<Avatar name={supplier.name} size={36} shape="square" />}
          list={supplierList}
          readPage={(state) => queryClient.fetchQuery(suppliersPageQuery(workspaceId, state))}
          menu={
            canEdit
              ? [
                  {
                    label: t('suppliers.showBills', 'Show bills'),
                    icon: Receipt,
                    onSelect: () => void navigate(`/finance/bills?q=${encodeURIComponent(supplier.name)}`),
                  },
                  {
                    label: t('common:delete', 'Delete'),
                    icon: Trash2,
                    danger: true,
                    onSelect: () => void askToDelete(supplier.name),
                  },
                ]
              : undefined
          }
          details={
            <SupplierDetails
              key={supplier.id}
              supplier={supplier}
              save={canEdit ? (changes) => update.mutateAsync({ ...changes, id: supplier.id }) : undefined}
            />
          }
        >
          <div className="grid grid-cols-1 gap-8">
            <SupplierSpend supplierId={supplier.id} />
            <SupplierCertificates supplierId={supplier.id} canEdit={canEdit} />
            <SupplierAnswers supplierId={supplier.id} canEdit={canEdit} />
            <SupplierReviews supplierId={supplier.id} canEdit={canEdit} />
            <SupplierNotes supplierId={supplier.id} canEdit={canEdit} />
          </div>
        </RecordPage>
      )}
    </RecordView>
  )
}
