import { useQuery, useQueryClient } from '@tanstack/react-query'
import { FileText, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FileDropArea } from '~/shared/files/FileDropArea'
import type { PartProps } from '~/shared/nav/feature'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { ContractEditor } from './ContractEditor'
import { ContractRow } from './ContractRow'
import { findRenewalContract, type Contract } from './contracts'
import { contractQuery, contractsQuery, type ListedContract } from './contractsData'
import { useContractChanges } from './useContractChanges'

type Editing = { contract?: Contract; file?: File }

/** The contracts of a company, the newest first, each with its renewal. A dropped document begins a new one. */
export function ContractsTab({ recordId }: PartProps) {
  const { t } = useTranslation('contracts')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const contracts = useQuery(contractsQuery(recordId))
  const currency = useWorkspaceCurrency()
  const { canEdit } = useCrmRights()
  const { remove } = useContractChanges()
  const [editing, setEditing] = useState<Editing>()
  const [openId, setOpenId] = useState<string>()
  const openContractEditor = (contract: Contract) => setEditing({ contract })

  const deleteContract = async ({ id, contract_name }: ListedContract) => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete {{name}}?', { name: contract_name }),
      text: t('deleteText', 'The signed document goes with it. This cannot be undone.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    if (isSure) remove.mutate([id])
  }
  const menuOf = (contract: ListedContract) => [
    {
      label: t('edit', 'Edit contract'),
      icon: Pencil,
      onSelect: () =>
        void queryClient
          .fetchQuery(contractQuery(workspaceId, contract.id))
          .then((found) => found && openContractEditor(found)),
    },
    {
      label: t('common:delete', 'Delete'),
      icon: Trash2,
      danger: true,
      onSelect: () => void deleteContract(contract),
    },
  ]
  const add = canEdit && (
    <Button icon={Plus} onClick={() => setEditing({})}>
      {t('new', 'New Contract')}
    </Button>
  )
  return (
    <FileDropArea isOn={canEdit} onFiles={([file]) => setEditing({ file })}>
      <QueryView
        query={contracts}
        errorTitle={t('failed', 'The contracts could not be loaded')}
        empty={
          <EmptyState
            icon={FileText}
            size="panel"
            title={t('none', 'No contracts yet')}
            text={t('noneText', 'Drop a signed document here: dates, value and terms are read from it')}
            actions={add}
          />
        }
      >
        {(all) => {
          const renewals = new Map(all.map((one) => [one.id, findRenewalContract(one, all)]))
          const byId = new Map(all.map((one) => [one.id, one]))
          return (
            <>
              <div className="flex items-center gap-3 border-b px-4 py-3 md:px-6">
                <span className="min-w-0 flex-1 text-sm text-muted-foreground">
                  {canEdit && t('dropHint', 'Drop a signed document anywhere here to have it read')}
                </span>
                {add}
              </div>
              <ul>
                {all.map((contract) => (
                  <ContractRow
                    key={contract.id}
                    contract={contract}
                    previous={all.find(({ id }) => renewals.get(id) === contract.id)}
                    renewal={byId.get(renewals.get(contract.id) ?? '')}
                    isOpen={openId === contract.id}
                    onToggle={() => setOpenId(openId === contract.id ? undefined : contract.id)}
                    onEdit={canEdit ? openContractEditor : undefined}
                    menu={canEdit ? menuOf(contract) : undefined}
                  />
                ))}
              </ul>
            </>
          )
        }}
      </QueryView>
      {editing && currency && (
        <ContractEditor
          {...editing}
          key={editing.contract?.id ?? 'new'}
          companyId={recordId}
          currency={currency}
          onClose={() => setEditing(undefined)}
        />
      )}
    </FileDropArea>
  )
}
