import { arrow } from '~/packages/core/languages/arrow'
import { useQuery } from '@tanstack/react-query'
import { BookOpen, Plus, Undo2, Upload } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { ledgerList } from './equity'
import { ledgerPageQuery, type LedgerLine } from './equityData'
import { EquityPage } from './EquityPage'
import { ledgerColumns } from './ledgerColumns'
import { LineKind } from './LineKind'
import { ExportButton } from '~/shared/records/ExportButton'
import { ImportTransactions } from './lists/ImportRegister'
import { exportLedger } from './lists/registerFiles'
import { TransactionDialog } from './TransactionDialog'
import { useEquityRights, useRegister, useShareFormat } from './useEquity'
import { useEquityLedger } from './useEquityGrants'

const whoOf = ({ from, to }: LedgerLine) => [from?.name, to?.name].filter(Boolean).join(` ${arrow()} `)

/** A mistake is put right by a new line. What tells of a grant is put right there. */
const canCorrect = ({ transaction_type, grant_id, is_corrected }: LedgerLine) =>
  !is_corrected && transaction_type !== 'correction' && (!grant_id || transaction_type === 'exercise')

/** How the shares came to who holds them. */
export function ShareLedgerScreen() {
  const { t } = useTranslation('equity')
  const control = useRecordList(ledgerList)
  const { state, newWith, openNew, closeNew } = control
  const { entityId, company, classes } = useRegister()
  const { canEdit } = useEquityRights()
  const { count } = useShareFormat()
  const { correct } = useEquityLedger()
  const page = useQuery(ledgerPageQuery(entityId, state))
  const [isImporting, setImporting] = useState(false)
  const hasClasses = Boolean(classes.data?.length)
  const add = canEdit && hasClasses && (
    <HeaderButton icon={Plus} label={t('ledger.record', 'Record transaction')} onClick={() => openNew()} />
  )
  const askToCorrect = async (line: LedgerLine) => {
    const isSure = await askToConfirm({
      title: t('ledger.correctTitle', 'Take this entry back?'),
      text: t(
        'ledger.correctText',
        'Both stay in the ledger: the entry, and a new one that moves {{shares}} shares back.',
        {
          shares: count(line.shares),
        },
      ),
      action: t('ledger.correct', 'Take back'),
      danger: false,
    })
    if (isSure) correct.mutate(line.id)
  }
  const menuOf = (line: LedgerLine) =>
    canCorrect(line)
      ? [{ label: t('ledger.correct', 'Take back'), icon: Undo2, onSelect: () => void askToCorrect(line) }]
      : []
  return (
    <EquityPage
      scrolls={false}
      actions={
        <>
          {Boolean(page.data?.data.length) && (
            <ExportButton onExport={() => exportLedger(entityId, company?.entity_name, state)} />
          )}
          {canEdit && hasClasses && (
            <IconButton
              icon={Upload}
              label={t('csv.importTransactions', 'Import transactions')}
              onClick={() => setImporting(true)}
            />
          )}
          {add}
        </>
      }
    >
      <ListBar
        control={control}
        searchLabel={t('ledger.search', 'Search notes and certificates')}
        columns={ledgerColumns}
      />
      <RecordTable
        control={control}
        query={page}
        columns={ledgerColumns}
        label={t('tab.ledger', 'Ledger')}
        nameOf={whoOf}
        listRow={(line) => ({
          title: whoOf(line),
          end: <span className="tnum text-base font-medium">{count(line.shares)}</span>,
          detail: (
            <>
              <LineKind line={line} /> · <Day value={line.transaction_date} />
            </>
          ),
          menu: canEdit && canCorrect(line) && <MoreMenu name={whoOf(line)} entries={menuOf(line)} />,
        })}
        menuOf={canEdit ? menuOf : undefined}
        empty={
          <EmptyState
            icon={BookOpen}
            title={t('ledger.none', 'Nothing in the ledger yet')}
            text={
              hasClasses
                ? t('ledger.noneText', 'Record who got the first shares')
                : t('ledger.noneWithoutClass', 'Add a share class first, then record who got the first shares')
            }
            actions={add}
          />
        }
        noMatch={t('ledger.noMatch', 'No entries match')}
        failed={t('ledger.failed', 'The ledger could not be loaded')}
      />
      {isImporting && <ImportTransactions onClose={() => setImporting(false)} />}
      {newWith !== undefined && classes.data && <TransactionDialog onClose={closeNew} />}
    </EquityPage>
  )
}
