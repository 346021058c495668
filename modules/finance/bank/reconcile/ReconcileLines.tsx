import { usePrefetchQuery, useQuery } from '@tanstack/react-query'
import { CircleCheckBig } from 'lucide-react'
import { useEffect, useRef, useState, type KeyboardEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { accountsQuery } from '~/modules/finance/services/accountsQuery'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Kbd } from '~/shared/ui/Kbd'
import { useShortcut } from '~/shared/ui/useShortcut'
import { FindEntry } from './FindEntry'
import { NewEntryForm } from './NewEntryForm'
import { lineColumns, ReconcileRow } from './ReconcileRow'
import { PayDocuments } from './PayDocuments'
import { fittingQuery, isDocument, isExpense, rulesQuery, type OpenLine } from './reconcileData'
import { useMatching } from './useMatching'

type Props = { lines: OpenLine[]; currency: string; isMatched: boolean; canEdit: boolean }

const rowsIn = (list: HTMLElement | null) => [...(list?.querySelectorAll<HTMLElement>('[data-line]') ?? [])]

const newestFirst = (a: OpenLine, b: OpenLine) =>
  a.transaction_date === b.transaction_date
    ? a.id.localeCompare(b.id)
    : b.transaction_date.localeCompare(a.transaction_date)

/** Line by line with the keyboard: J and K walk, Enter accepts the entry that fits best, or opens a new one. */
export function ReconcileLines({ lines, currency, isMatched, canEdit }: Props) {
  const { t } = useTranslation('bank')
  const list = useRef<HTMLUListElement>(null)
  const matching = useMatching()
  const [formFor, setFormFor] = useState<string>()
  const [searchFor, setSearchFor] = useState<OpenLine>()
  const [payFor, setPayFor] = useState<OpenLine>()
  const isOpenList = !isMatched
  // So that a new entry opens at once, also without a connection.
  const workspaceId = useWorkspaceId()
  usePrefetchQuery(accountsQuery(workspaceId))
  usePrefetchQuery(rulesQuery(workspaceId))
  const { data: fitting } = useQuery(fittingQuery(isOpenList ? lines.map(({ id }) => id) : []))
  const settled = new Map(matching.settled.map((one) => [one.line.id, one]))
  const gone = matching.settled.filter(({ line }) => !lines.some(({ id }) => id === line.id))
  const shown = [...lines, ...(isOpenList ? gone.map(({ line }) => line) : [])].toSorted(newestFirst)

  const focusRow = (step: 1 | -1) => {
    const rows = rowsIn(list.current)
    const at = rows.findIndex((row) => row.contains(document.activeElement))
    const rest = step === 1 ? rows.slice(at + 1) : rows.slice(0, Math.max(at, 0)).toReversed()
    const next = rest.find((row) => row.dataset.line === 'open') ?? rest[0]
    next?.focus()
    next?.scrollIntoView({ block: 'nearest' })
  }
  useShortcut('J', () => focusRow(1))
  useShortcut('K', () => focusRow(-1))
  // So that Enter and J work at once. Whoever has gone elsewhere stays there.
  const isReady = shown.length > 0
  useEffect(() => {
    const { activeElement } = document
    if (isReady && (activeElement === document.body || activeElement?.tagName === 'MAIN'))
      rowsIn(list.current)[0]?.focus({ preventScroll: true })
  }, [isReady])

  const accept = (line: OpenLine) => {
    const [best] = fitting?.get(line.id) ?? []
    if (!best || isExpense(best)) setFormFor(line.id)
    else if (isDocument(best)) void matching.pay(line, [best])
    else void matching.match(line, best)
  }
  const press = (event: KeyboardEvent<HTMLElement>, line: OpenLine) => {
    if (event.key !== 'Enter' || event.target !== event.currentTarget || !canEdit || isMatched) return
    event.preventDefault()
    if (!settled.has(line.id)) accept(line)
  }
  const focusLine = (lineId: string) =>
    requestAnimationFrame(() => document.getElementById(`bank-line-${lineId}`)?.focus())
  const closeForm = (lineId: string) => {
    setFormFor(undefined)
    focusLine(lineId)
  }

  if (shown.length === 0)
    return (
      <EmptyState
        icon={CircleCheckBig}
        title={t('reconcile.done', 'Everything is matched')}
        text={t('reconcile.doneText', 'New lines of the bank appear here')}
      />
    )
  return (
    <>
      <div className="scroll-region">
        <div
          aria-hidden
          className={`${lineColumns} sticky top-0 z-sticky h-9 border-b bg-card text-xs font-medium text-muted-foreground max-md:hidden!`}
        >
          <span>{t('column.date', 'Date')}</span>
          <span>{t('line.text', 'Bank line')}</span>
          <span className="text-end">{t('reconcile.amountIn', 'Amount, {{currency}}', { currency })}</span>
          <span className="ps-6">
            {isMatched ? t('reconcile.entry', 'Ledger entry') : t('reconcile.fits', 'What fits')}
          </span>
          <span />
        </div>
        <ul ref={list} aria-label={t('reconcile.list', 'Lines of the bank')}>
          {shown.map((line) =>
            formFor === line.id && !settled.has(line.id) ? (
              <li key={line.id} className="border-b bg-primary-soft">
                <NewEntryForm
                  line={line}
                  expense={fitting?.get(line.id)?.find(isExpense)}
                  matching={matching}
                  onPay={() => {
                    setFormFor(undefined)
                    setPayFor(line)
                  }}
                  onClose={() => closeForm(line.id)}
                />
              </li>
            ) : (
              <ReconcileRow
                key={line.id}
                line={line}
                entries={fitting?.get(line.id)}
                isKnown={fitting !== undefined}
                settled={settled.get(line.id)}
                canEdit={canEdit}
                onKeyDown={(event) => press(event, line)}
                onAccept={() => accept(line)}
                onNewEntry={() => setFormFor(line.id)}
                onSearch={() => setSearchFor(line)}
                onPay={() => setPayFor(line)}
                onUndo={(matchId) => {
                  // Its button is about to leave.
                  focusLine(line.id)
                  return matching.undo(line.id, matchId)
                }}
              />
            ),
          )}
        </ul>
      </div>
      {canEdit && isOpenList && (
        <footer className="flex h-10 shrink-0 items-center gap-4 border-t px-6 text-xs text-muted-foreground max-md:hidden pointer-coarse:hidden">
          <span className="flex items-center gap-1.5">
            <Kbd keys="J" />
            <Kbd keys="K" />
            {t('reconcile.walk', 'Next, previous')}
          </span>
          <span className="flex items-center gap-1.5">
            <Kbd keys="Enter" />
            {t('reconcile.match', 'Match')}
          </span>
        </footer>
      )}
      {payFor && (
        <PayDocuments
          line={payFor}
          onPay={(documents, amounts, restAccountId) => {
            setPayFor(undefined)
            void matching.pay(payFor, documents, amounts, restAccountId)
          }}
          onClose={() => setPayFor(undefined)}
        />
      )}
      {searchFor && (
        <FindEntry
          line={searchFor}
          onMatch={(entry, differenceAccountId) => {
            setSearchFor(undefined)
            void matching.match(searchFor, entry, differenceAccountId)
          }}
          onClose={() => setSearchFor(undefined)}
        />
      )}
    </>
  )
}
