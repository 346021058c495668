import { useMutation, useQuery } from '@tanstack/react-query'
import { FileUp, ListChecks, Pencil, RefreshCw, Trash2, ReceiptText } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useParams, useSearchParams } from 'react-router'
import {
  bankAccountsQuery,
  deleteBankAccount,
  useBankAccountTxnStats,
  useBankBooks,
  type BankAccount,
} from '~/modules/finance/bank/bankData'
import { matchedBalance } from '~/modules/finance/bank/bankStats'
import { isSynced } from '~/modules/finance/bank/banks'
import { bankLineList, lineText } from '~/modules/finance/bank/lines/bankLines'
import { LineState } from '~/modules/finance/bank/lines/LineCells'
import { lineColumns } from '~/modules/finance/bank/lines/lineColumns'
import { LineSheet } from '~/modules/finance/bank/lines/LineSheet'
import { linesPageQuery } from '~/modules/finance/bank/lines/linesData'
import { BankAmount } from '~/modules/finance/bank/BankAmount'
import { StatementImportDialog } from '~/modules/finance/bank/statement/StatementImportDialog'
import { useBankRights } from '~/modules/finance/bank/useBankRights'
import { useRefreshBank } from '~/modules/finance/bank/useRefreshBank'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { writeExactly } from '~/shared/ui/money'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { BankLogo } from './BankLogo'
import { BankSyncStatusBadge } from './BankSyncStatusBadge'
import { BooksDiffer } from './BooksDiffer'
import { EditAccountDialog } from './EditAccountDialog'
import { StatementImports } from './StatementImports'
import { importWise } from './useWiseAccount'
import { useXeroBankSync } from './useXeroBankSync'
import { SideButton } from '~/shared/ui/SideButton'

/** One account with its lines and the statements that brought them. */
export function BankAccountScreen() {
  const { t } = useTranslation('bank')
  const { accountId } = useParams()
  // Of any company: a link opens it whichever one is chosen.
  const accounts = useQuery(bankAccountsQuery(useWorkspaceId(), null))
  return (
    <LedgerView
      query={accounts}
      errorTitle={t('accounts.failed', 'Bank accounts could not be loaded')}
      empty={<Gone />}
    >
      {(all) => {
        const account = all.find(({ id }) => id === accountId)
        return account ? <Account key={account.id} account={account} /> : <Gone />
      }}
    </LedgerView>
  )
}

function Gone() {
  const { t } = useTranslation('bank')
  const navigate = useNavigate()
  return (
    <EmptyState
      title={t('account.gone', 'This account no longer exists, or you do not have access')}
      actions={<Button onClick={() => void navigate('/finance/bank')}>{t('account.all', 'All accounts')}</Button>}
    />
  )
}

function Account({ account }: { account: BankAccount }) {
  const { t, i18n } = useTranslation('bank')
  const navigate = useNavigate()
  const [params, setParams] = useSearchParams()
  const [isImporting, setImporting] = useState(false)
  const [isEditing, setEditing] = useState(false)
  const stats = useBankAccountTxnStats(account.entity_id)
  const books = useBankBooks(account.entity_id).get(account.id)
  const { canEdit } = useBankRights()
  const { id, account_name, bank_name, provider, currency, current_balance } = account
  const view = params.get('view') === 'imports' ? 'imports' : 'lines'
  const lineId = params.get('line')
  const write = (amount: number) => writeExactly(amount, currency, i18n.language)
  const hasService = isSynced(provider)
  const closeLine = () =>
    setParams((now) => {
      now.delete('line')
      return now
    })
  return (
    <Page
      title={account_name}
      ground="sheet"
      scrolls={false}
      path={
        <>
          <BackToList href="/finance/bank" label={t('account.all', 'All accounts')} />
          <BankLogo bankId={provider === 'manual' ? null : provider} bankName={bank_name ?? account_name} size={28} />
        </>
      }
      beside={
        <span className={classes('min-w-0', account.sync_status !== 'error' && 'max-sm:hidden')}>
          <BankSyncStatusBadge account={account} />
        </span>
      }
      actions={
        <>
          <SideButton
            icon={ListChecks}
            label={t('reconcile.title', 'Reconcile')}
            onClick={() => void navigate(`/finance/bank/reconcile?account=${id}`)}
          />
          {canEdit && <AccountMenu account={account} onEdit={() => setEditing(true)} />}
          {canEdit &&
            (hasService ? (
              <SyncButton account={account} />
            ) : (
              <HeaderButton
                icon={FileUp}
                label={t('statement.title', 'Import Statement')}
                onClick={() => setImporting(true)}
              />
            ))}
        </>
      }
    >
      <FigureStrip
        figures={[
          { label: t('account.byBank', 'Balance by the bank'), value: write(current_balance) },
          {
            label: t('account.byMatches', 'Matched balance'),
            value: stats.isKnown ? write(matchedBalance(account, stats)) : undefined,
          },
          { label: t('account.byBooks', 'Balance in the books'), value: books && write(books.in_books) },
          {
            label: t('reconcile.left', 'Left to match'),
            value: stats.isKnown ? (stats.counts[id] ?? 0).toLocaleString(i18n.language) : undefined,
          },
        ]}
      />
      {/* Before the first statement nobody knows what of it the bank has moved. */}
      {books && books.difference !== 0 && stats.isKnown && id in stats.balances && !stats.counts[id] && (
        <BooksDiffer key={books.difference} account={account} difference={books.difference} />
      )}
      <Tabs
        isPageWide
        label={account_name}
        tabs={[
          { value: 'lines', label: t('account.lines', 'Lines') },
          { value: 'imports', label: t('account.imports', 'Imports') },
        ]}
        value={view}
        onChange={(next) => setParams(next === 'imports' ? 'view=imports' : '')}
      />
      {view === 'imports' ? (
        <StatementImports accountId={id} currency={currency} />
      ) : (
        <Lines
          accountId={id}
          currency={currency}
          onImport={canEdit && !hasService ? () => setImporting(true) : undefined}
        />
      )}
      {lineId && <LineSheet lineId={lineId} onClose={closeLine} />}
      {isImporting && <StatementImportDialog account={account} onClose={() => setImporting(false)} />}
      {isEditing && <EditAccountDialog account={account} onClose={() => setEditing(false)} />}
    </Page>
  )
}

type LinesProps = { accountId: string; currency: string; onImport?: () => void }

function Lines({ accountId, onImport }: LinesProps) {
  const { t } = useTranslation('bank')
  const [list] = useState(() => bankLineList(accountId))
  const control = useRecordList(list)
  const page = useQuery(linesPageQuery(accountId, control.state))
  return (
    <>
      <ListBar control={control} searchLabel={t('line.search', 'Search lines')} columns={lineColumns} />
      <RecordTable
        control={control}
        query={page}
        columns={lineColumns}
        label={t('account.lines', 'Lines')}
        nameOf={lineText}
        listRow={(line) => ({
          href: `?line=${line.id}`,
          title: lineText(line),
          end: <BankAmount value={line.amount} currency={line.currency} />,
          detail: <Day value={line.transaction_date} />,
          badge: <LineState line={line} />,
        })}
        empty={
          <EmptyState
            icon={ReceiptText}
            title={t('line.empty', 'No lines yet')}
            text={t('line.use', 'Bring in a statement from your bank, as CSV or PDF')}
            actions={
              onImport && (
                <Button variant="primary" icon={FileUp} onClick={onImport}>
                  {t('statement.title', 'Import Statement')}
                </Button>
              )
            }
          />
        }
        noMatch={t('line.noMatch', 'No lines match')}
        failed={t('line.allFailed', 'The lines could not be loaded')}
      />
    </>
  )
}

function AccountMenu({ account, onEdit }: { account: BankAccount; onEdit: () => void }) {
  const { t } = useTranslation('bank')
  const navigate = useNavigate()
  const refresh = useRefreshBank()
  const name = account.account_name
  const remove = useMutation({
    mutationFn: () => deleteBankAccount(account.id),
    meta: {
      failureTitle: t('account.notDeleted', 'An account with matched lines can’t be deleted. Undo its matches first'),
    },
    onSuccess: async () => {
      void navigate('/finance/bank', { replace: true })
      await refresh()
    },
  })
  const ask = async () => {
    const isSure = await askToConfirm({
      title: t('account.deleteTitle', 'Delete {{name}}?', { name }),
      text: t(
        'account.deleteText',
        'Its lines and imports are deleted as well, and its opening balance leaves your books.',
      ),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) remove.mutate()
  }
  return (
    <MoreMenu
      name={name}
      entries={[
        { label: t('account.edit', 'Edit Bank Account'), icon: Pencil, onSelect: onEdit },
        { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void ask() },
      ]}
    />
  )
}

/** Asks the service that keeps the account for what is new. */
function SyncButton({ account: { id, provider } }: { account: BankAccount }) {
  const { t } = useTranslation('bank')
  const workspaceId = useWorkspaceId()
  const refresh = useRefreshBank()
  const xero = useXeroBankSync()
  const wise = useMutation({
    mutationFn: () => importWise(workspaceId, id),
    // The account shows the reason, too.
    meta: { failureTitle: t('sync.failed', 'The account could not be synced') },
    onSettled: () => refresh(),
  })
  return (
    <Button
      variant="primary"
      icon={RefreshCw}
      loading={wise.isPending || xero.isSyncing}
      onClick={() => (provider === 'xero' ? void xero.sync().catch(() => undefined) : wise.mutate())}
    >
      {t('sync.now', 'Sync now')}
    </Button>
  )
}
