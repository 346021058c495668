import { useQuery } from '@tanstack/react-query'
import { ArrowLeftRight, Plus, Trash2, Upload, Users } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { IconButton } from '~/shared/ui/IconButton'
import { holderList } from './equity'
import { holdersPageQuery, type ListedHolder } from './equityData'
import { EquityPage } from './EquityPage'
import { holderColumns } from './holderColumns'
import { HolderDialog } from './HolderDialog'
import { ExportButton } from '~/shared/records/ExportButton'
import { ImportHolders } from './lists/ImportRegister'
import { exportHolders } from './lists/registerFiles'
import { percentOf } from './shares'
import { TransactionDialog, type TransactionStart } from './TransactionDialog'
import { useAskToDeleteHolders } from './useAskToDeleteHolders'
import { useEquityRights, useRegister, useShareFormat } from './useEquity'

export function HoldersScreen() {
  const { t } = useTranslation('equity')
  const control = useRecordList(holderList)
  const { state, newWith, openNew, closeNew } = control
  const { entityId, totals } = useRegister()
  const { canEdit } = useEquityRights()
  const { percent, count } = useShareFormat()
  const page = useQuery(holdersPageQuery(entityId, state))
  const askToDelete = useAskToDeleteHolders()
  const [transfer, setTransfer] = useState<TransactionStart>()
  const add = canEdit && <HeaderButton icon={Plus} label={t('holder.add', 'Add holder')} onClick={() => openNew()} />
  const [isImporting, setImporting] = useState(false)
  const partOf = ({ shares_owned }: ListedHolder) => percentOf(shares_owned, totals?.issued ?? 0)
  const transferOf = ({ id, name, shares_owned, cap_table_entries: [held] }: ListedHolder) =>
    shares_owned > 0 && {
      label: t('holder.transfer', 'Transfer shares'),
      icon: ArrowLeftRight,
      onSelect: () =>
        setTransfer({
          transaction_type: 'transfer',
          from: { value: id, label: name, face: {} },
          share_class_id: held?.share_class_id ?? null,
        }),
    }
  return (
    <EquityPage
      scrolls={false}
      actions={
        <>
          {totals && totals.issued > 0 && <ExportButton onExport={() => exportHolders(entityId, totals)} />}
          {canEdit && (
            <IconButton
              icon={Upload}
              label={t('csv.importHolders', 'Import holders')}
              onClick={() => setImporting(true)}
            />
          )}
          {add}
        </>
      }
    >
      <ListBar control={control} searchLabel={t('holder.search', 'Search holders')} columns={holderColumns} />
      <RecordTable
        control={control}
        query={page}
        columns={holderColumns}
        label={t('tab.holders', 'Holders')}
        nameOf={({ name }) => name}
        listRow={(holder) => ({
          href: `${holderList.href}/${holder.id}`,
          mark: <Avatar name={holder.name} size={36} />,
          title: holder.name,
          end: holder.shares_owned > 0 && percent(partOf(holder)),
          detail: holder.shares_owned > 0 ? count(holder.shares_owned) : t('holder.noShares', 'No shares'),
        })}
        menuOf={
          canEdit
            ? (holder) => [
                transferOf(holder),
                {
                  label: t('common:delete', 'Delete'),
                  icon: Trash2,
                  danger: true,
                  onSelect: () => void askToDelete([holder]),
                },
              ]
            : undefined
        }
        actionsFor={
          canEdit
            ? (rows, clear) => [
                {
                  label: t('common:delete', 'Delete'),
                  icon: Trash2,
                  onSelect: () => void askToDelete(rows).then((isDone) => isDone && clear()),
                },
              ]
            : undefined
        }
        empty={
          <EmptyState
            icon={Users}
            title={t('holder.none', 'No holders yet')}
            text={t('holder.noneText', 'Add everybody who has shares of the company, or is to get some')}
            actions={add}
          />
        }
        noMatch={t('holder.noMatch', 'No holders match')}
        failed={t('holder.allFailed', 'The holders could not be loaded')}
      />
      {newWith !== undefined && <HolderDialog onClose={closeNew} onCreated={control.showNewest} />}
      {isImporting && <ImportHolders onClose={() => setImporting(false)} />}
      {transfer && <TransactionDialog start={transfer} onClose={() => setTransfer(undefined)} />}
    </EquityPage>
  )
}
