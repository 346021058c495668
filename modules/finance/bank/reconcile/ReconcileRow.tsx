/*
 * Draws one bank line as a row with its day, text, amount, the entry it is or could be matched
 * with, and the buttons to act on it. A match passed in as settled takes precedence over the one
 * stored with the line; without either, the row offers the first fitting entry, then a category,
 * then a note that nothing fits. The row holds no state and passes its actions to callbacks of the
 * parent. Entries of different kinds are reduced to a name, a day and an address before they are
 * drawn.
 */
import { comma } from '~/packages/core/languages/comma'
import {
  BookOpen,
  Camera,
  Check,
  CircleCheck,
  FileText,
  PencilLine,
  Receipt,
  Search,
  TicketMinus,
  Undo2,
} from 'lucide-react'
import type { KeyboardEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { BankAmount } from '~/modules/finance/bank/BankAmount'
import { lineText } from '~/modules/finance/bank/lines/bankLines'
import { LineCategory } from '~/modules/finance/bank/lines/LineCells'
import { ShortDay } from '~/modules/finance/services/cells'
import { entryAddress } from '~/modules/finance/services/postings'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { isDocument, isExpense, type Fitting, type OpenExpense, type OpenLine } from './reconcileData'
import type { Settled } from './useMatching'

/**
 * Five columns from the md width up. Below it the row swaps in two columns and reorders its parts:
 * text and amount first, then day and buttons, then the entry across both. A column added here
 * therefore needs a place in that narrow order too.
 */
export const lineColumns =
  'grid grid-cols-[7rem_minmax(0,1.1fr)_8rem_minmax(0,1.3fr)_10.5rem] items-center gap-3 px-4 md:px-6'

type Props = {
  line: OpenLine
  /**
   * Undefined is treated as an empty list, so isKnown must tell "not known yet" from "nothing
   * fits". The row holds back its note and the New Entry button until then.
   */
  entries: Fitting[] | undefined
  /** Whether it is known by now which entries fit. */
  isKnown: boolean
  settled: Settled | undefined
  canEdit: boolean
  /**
   * The row has tabIndex -1, so it takes focus from script or a click but is skipped by Tab. Key
   * events from the buttons and links inside it bubble up to this handler as well.
   */
  onKeyDown: (event: KeyboardEvent<HTMLElement>) => void
  onAccept: () => void
  onNewEntry: () => void
  onSearch: () => void
  onPay: () => void
  onUndo: (matchId: string) => Promise<void>
}

/**
 * Keyed both by the kind of an open document and by the source_type of a posted entry, which is
 * why one table serves both.
 */
const sourceIcons: Record<string, typeof FileText> = {
  invoice: FileText,
  bill: Receipt,
  credit: TicketMinus,
  expense: Camera,
}
/**
 * Expenses and documents are recognised first, because they are not looked up by source_type. A
 * missing or unlisted source_type ends at the open book.
 */
const iconOf = (fitting: Fitting) =>
  sourceIcons[isExpense(fitting) ? 'expense' : isDocument(fitting) ? fitting.kind : (fitting.source_type ?? '')] ??
  BookOpen

/**
 * The callbacks are gathered in on. The link for further entries leads to where the second one can
 * be handled: payment for a document, a new entry for an expense, the search for the rest. With
 * three entries it reads "2 more". A best entry that is an expense gets no Match button but New
 * Entry instead.
 */
export function ReconcileRow({ line, entries = [], isKnown, settled, canEdit, onKeyDown, ...on }: Props) {
  const { t } = useTranslation('bank')
  const stored = line.match[0]
  const entry = settled?.entry ?? stored?.entry
  // Once settled is there, its id counts even when it is absent; the stored id is not used in its
  // place. Undo stays hidden for as long as there is no id to undo.
  const matchId = settled ? settled.matchId : stored?.id
  // How many matches there are besides the one shown: three stored matches give +2. A line without
  // any gives -1, which is never drawn because the number needs both an entry and a value above
  // zero.
  const others = settled ? (settled.others ?? 0) : line.match.length - 1
  // The order of the list matters: the first entry is the one shown beside the Match button.
  const [best, next] = entries
  const isDone = Boolean(entry)
  return (
    // A row is walked through and accepted with the keyboard; its buttons do the same.
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions
    <li
      id={`bank-line-${line.id}`}
      data-line={isDone ? 'done' : 'open'}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
      tabIndex={-1}
      onKeyDown={onKeyDown}
      className={classes(
        lineColumns,
        'group/row min-h-10 border-b border-border/70 text-sm outline-none hover:bg-hover focus:bg-primary-soft',
        'max-md:grid-cols-[minmax(0,1fr)_auto] max-md:gap-y-1 max-md:py-2.5',
      )}
    >
      <span className="max-md:order-2 max-md:text-xs">
        <ShortDay day={line.transaction_date} />
      </span>
      <span className={classes('truncate', isDone ? 'text-muted-foreground' : 'font-medium')}>{lineText(line)}</span>
      <span className={classes('text-end', isDone ? 'text-muted-foreground' : 'font-medium')}>
        <BankAmount value={line.amount} currency={line.currency} />
      </span>
      <span className="flex min-w-0 items-center gap-2.5 max-md:order-3 max-md:col-span-2 md:ps-6">
        {entry ? (
          <>
            <EntryFacts entry={entry} icon={CircleCheck} look="text-green-text" />
            {others > 0 && <span className="shrink-0 text-xs text-muted-foreground">+{others}</span>}
          </>
        ) : best ? (
          <>
            <EntryFacts entry={best} icon={iconOf(best)} />
            {next && (
              <button
                type="button"
                onClick={isDocument(next) ? on.onPay : isExpense(next) ? on.onNewEntry : on.onSearch}
                className="shrink-0 text-xs text-muted-foreground hover:underline"
              >
                {t('reconcile.more', {
                  defaultValue_one: '1 more',
                  defaultValue_other: '{{count}} more',
                  count: entries.length - 1,
                })}
              </button>
            )}
          </>
        ) : line.category || line.ai_category ? (
          <LineCategory line={line} />
        ) : (
          isKnown && <span className="text-muted-foreground">{t('reconcile.noEntry', 'No entry fits')}</span>
        )}
      </span>
      <span className="flex h-9 items-center justify-end gap-1 max-md:order-2">
        {canEdit && isDone && matchId && (
          <Button size="sm" variant="ghost" icon={Undo2} loading={false} onClick={() => on.onUndo(matchId)}>
            {t('reconcile.undo', 'Undo')}
          </Button>
        )}
        {canEdit && !isDone && (
          <>
            {best && !isExpense(best) ? (
              <Button size="sm" icon={Check} onClick={on.onAccept}>
                {t('reconcile.match', 'Match')}
              </Button>
            ) : (
              isKnown && (
                <Button size="sm" variant="ghost" onClick={on.onNewEntry}>
                  {t('reconcile.newEntry', 'New Entry')}
                </Button>
              )
            )}
            <MoreMenu
              name={lineText(line)}
              size="sm"
              entries={[
                {
                  label:
                    line.amount > 0
                      ? t('pay.invoices', 'Choose the invoices that it pays')
                      : t('pay.billsOrCredits', 'Choose the bills or credit notes that it pays'),
                  icon: line.amount > 0 ? FileText : Receipt,
                  onSelect: on.onPay,
                },
                { label: t('reconcile.find', 'Find another entry'), icon: Search, onSelect: on.onSearch },
                { label: t('reconcile.newEntry', 'New Entry'), icon: PencilLine, onSelect: on.onNewEntry },
              ]}
            />
          </>
        )}
      </span>
    </li>
  )
}

type Entry = { id: string; entry_date: string; reference: string | null; description: string | null }
type FactsProps = { entry: Entry | OpenExpense | Settled['entry']; icon: typeof FileText; look?: string }

/**
 * Keyed by the kind of the document; the id is appended after a slash, so these paths must not end
 * in one.
 */
const papers = { invoice: '/ops/finance/invoices', bill: '/finance/bills', credit: '/ops/finance/credit-notes' }

/** The name, day and address of an entry, an expense, or an invoice or bill that is still open. */
function factsOf(entry: FactsProps['entry']) {
  // The shapes are told apart by the key they carry, so expense_id and document_id must stay
  // absent from posted entries.
  if ('expense_id' in entry)
    return {
      name: entry.description || entry.category || entry.receipt_name,
      day: entry.expense_date,
      href: `/finance/expenses?expense=${entry.expense_id}`,
    }
  // Number and party are joined only where they exist, so a document without a number shows the
  // party with no stray comma.
  if ('document_id' in entry)
    return {
      name: [entry.number, entry.party].filter(Boolean).join(comma()),
      day: entry.due_date,
      href: `${papers[entry.kind]}/${entry.document_id}`,
    }
  // What is left is a posted entry, whose key is called entry_id in some shapes and id in others.
  return {
    name: entry.description || entry.reference,
    day: entry.entry_date,
    href: entryAddress('entry_id' in entry ? entry.entry_id : entry.id),
  }
}

/**
 * Returns a fragment, so icon, link and day become direct children of the caller's flex container
 * and take their spacing from it. The day is left out when there is none.
 */
export function EntryFacts({ entry, icon: Icon, look = 'text-muted-foreground' }: FactsProps) {
  const { t } = useTranslation('bank')
  const { name, day, href } = factsOf(entry)
  return (
    <>
      <Icon size={16} className={classes('shrink-0', look)} aria-hidden />
      <Link to={href} className="min-w-0 truncate rounded-xs hover:underline">
        {name || t('expenses.one', 'Expense')}
      </Link>
      {day && (
        <span className="shrink-0 text-xs">
          <ShortDay day={day} />
        </span>
      )}
    </>
  )
}
