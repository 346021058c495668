import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { FileText } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AccountLabel } from '~/modules/finance/services/AccountLabel'
import { AccountPicker } from '~/modules/finance/services/AccountPicker'
import { entryAddress, ledgerQueries } from '~/modules/finance/services/postings'
import { paperBucket } from '~/modules/finance/services/storedFiles'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { TextLink } from '~/shared/ui/TextLink'
import { Day } from '~/shared/ui/Day'
import { FileDrop } from '~/shared/ui/FileDrop'
import { writeExactly } from '~/shared/ui/money'
import { showToast } from '~/shared/ui/showToast'
import { entryQuery, recodeLine, type EntryLine, type WholeEntry } from './journalData'
import { storeTransactionFile, transactionFilesQuery } from './transactionFiles'

type Match = { ledger_line_id: string | null; difference_entry_id: string | null }
type Props = { transaction: { id: string; ledger_entry_id: string | null; match: Match[] }; canEdit: boolean }

/** What a line of the bank is in the books, account by account, with the files that belong to it. */
export function TransactionLedgerDetail({ transaction: { id, ledger_entry_id, match }, canEdit }: Props) {
  const { ledger_line_id, difference_entry_id } = match[0] ?? {}
  return (
    <>
      {ledger_entry_id && <LedgerEntry entryId={ledger_entry_id} keptLineId={ledger_line_id} canEdit={canEdit} />}
      {difference_entry_id && <LedgerEntry entryId={difference_entry_id} canEdit={false} />}
      <TransactionFiles transactionId={id} canEdit={canEdit} />
    </>
  )
}

/** `keptLineId` is the money that the bank has moved: it stays on its account. */
function LedgerEntry(props: { entryId: string; keptLineId?: string | null; canEdit: boolean }) {
  const { entryId, keptLineId, canEdit } = props
  const { t } = useTranslation('finance')
  const { data: entry } = useQuery(entryQuery(useWorkspaceId(), entryId))
  const [movedId, setMovedId] = useState<string>()
  if (!entry) return null
  return (
    <section aria-label={t('entry.one', 'Entry')}>
      <header className="mb-2 flex items-baseline gap-2 text-sm">
        <TextLink isPlain isStrong isCut to={entryAddress(entry.id)}>
          {entry.description || entry.reference}
        </TextLink>
        <span className="flex-1" />
        <span className="shrink-0 text-xs text-muted-foreground">
          {entry.reference} · <Day value={entry.entry_date} />
        </span>
      </header>
      <ul className="divide-y rounded-lg border">
        {entry.lines.map((line) =>
          movedId === line.id ? (
            <MoveLine key={line.id} line={line} onDone={() => setMovedId(undefined)} />
          ) : (
            <LedgerLine
              key={line.id}
              line={line}
              entry={entry}
              onMove={canEdit && !entry.is_reversed && line.id !== keptLineId ? () => setMovedId(line.id) : undefined}
            />
          ),
        )}
      </ul>
    </section>
  )
}

type LineProps = { line: EntryLine; entry: WholeEntry; onMove?: () => void }

function LedgerLine({ line, entry, onMove }: LineProps) {
  const { t, i18n } = useTranslation('finance')
  const { account, debit_amount, credit_amount } = line
  return (
    <li className="flex items-center gap-3 px-3 py-2 text-sm">
      {onMove ? (
        <button
          type="button"
          title={t('line.move', 'Move to another account')}
          onClick={onMove}
          className="touch-target relative min-w-0 flex-1 rounded-xs text-start [--touch-height:2.25rem] hover:underline"
        >
          <AccountLabel account={account} />
        </button>
      ) : (
        <span className="min-w-0 flex-1">
          <AccountLabel account={account} />
        </span>
      )}
      <span className="text-end">
        <bdi className="tnum block">{writeExactly(debit_amount || credit_amount, entry.currency, i18n.language)}</bdi>
        <span className="text-xs text-muted-foreground">
          {debit_amount > 0 ? t('debit', 'Debit') : t('credit', 'Credit')}
        </span>
      </span>
    </li>
  )
}

function MoveLine({ line, onDone }: { line: EntryLine; onDone: () => void }) {
  const { t } = useTranslation('finance')
  const queryClient = useQueryClient()
  const move = useMutation({
    mutationFn: (accountId: string) => recodeLine(line.id, accountId),
    meta: { tellsFailure: true },
    onSuccess: async () => {
      showToast({ title: t('i18n.accountUpdated', 'Account updated') })
      await Promise.all(ledgerQueries.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
      onDone()
    },
    onError: (error) => showToast({ kind: 'error', title: reasonOf(error, 'Failed to update account') }),
  })
  return (
    <li className="px-3 py-2">
      <AccountPicker
        hideLabel
        size="sm"
        label={t('accountName', 'Account')}
        disabled={move.isPending}
        value={move.variables ?? line.account_id}
        onChange={(id) => (id && id !== line.account_id ? move.mutate(id) : onDone())}
      />
    </li>
  )
}

function TransactionFiles({ transactionId, canEdit }: { transactionId: string; canEdit: boolean }) {
  const { t, i18n } = useTranslation('finance')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const query = transactionFilesQuery(workspaceId, transactionId)
  const { data: files = [] } = useQuery(query)
  const { getUrl } = useBatchSignedUrls(
    files.map(({ path }) => path),
    paperBucket,
  )
  const store = useMutation({
    mutationFn: (added: File[]) => storeTransactionFile(workspaceId, transactionId, added),
    meta: { failureTitle: t('files.notStored', 'The file could not be stored') },
    onSettled: () => queryClient.invalidateQueries({ queryKey: query.queryKey }),
  })
  return (
    <section aria-label={t('journals.attachments', 'Attachments')} className="grid gap-2">
      <h2 className="text-sm font-semibold">{t('journals.attachments', 'Attachments')}</h2>
      <ul>
        {files.map(({ path, name, size }) => (
          <li key={path}>
            <a
              href={getUrl(path) ?? undefined}
              target="_blank"
              rel="noopener noreferrer"
              className="-mx-2 flex items-center gap-3 rounded-md px-2 py-1.5 pointer-coarse:min-h-11 text-sm hover:bg-hover"
            >
              <FileText size={16} className="shrink-0 text-muted-foreground" aria-hidden />
              <span className="min-w-0 flex-1 truncate">{name}</span>
              <span className="text-xs text-subtle-foreground">{writeBytes(size, i18n.language)}</span>
            </a>
          </li>
        ))}
      </ul>
      {canEdit && (
        <FileDrop
          hideLabel
          multiple
          label={t('entry.files', 'Receipts')}
          maxBytes={50_000_000}
          disabled={store.isPending}
          onFiles={(added) => store.mutate(added)}
        />
      )}
    </section>
  )
}
