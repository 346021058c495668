/*
 * Shows one page of bank lines for one account, either still open or already matched, with the
 * balances above and the actions for all lines in the header. Account, tab and page live in the
 * address, and everything below is worked out from it, so links and the back button restore the
 * same view. Two redirects correct the address: one picks an account with open lines when nothing
 * was asked for, the other leaves a page that has become empty. The figures and the header actions
 * read their own hooks and get just the account or the lines passed in.
 */
import { useQuery } from '@tanstack/react-query'
import { CircleCheckBig, Landmark, Play, Sparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, Navigate, useNavigate, useSearchParams } from 'react-router'
import { useBankAccounts, useBankAccountTxnStats, type BankAccount } from '~/modules/finance/bank/bankData'
import { matchedBalance } from '~/modules/finance/bank/bankStats'
import { useBankRights } from '~/modules/finance/bank/useBankRights'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { CompanyChoice } from '~/shared/companies/CompanyChoice'
import { Button } from '~/shared/ui/Button'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { IconButton } from '~/shared/ui/IconButton'
import { writeExactly } from '~/shared/ui/money'
import { Page } from '~/shared/ui/Page'
import { useLastRoom } from '~/shared/ui/useLastRoom'
import { Pagination } from '~/shared/ui/Pagination'
import { ReconcileLines } from './ReconcileLines'
import { ReconcileTabs } from './ReconcileTabs'
import { TillRules } from './TillRules'
import { pageSize, reconcileQuery, type OpenLine } from './reconcileData'
import { useAiCategorizeTransactions } from './useAiCategorizeTransactions'
import { useReconciliation } from './useReconciliation'

/** The lines of the bank beside the entries in the books that they are. */
export function ReconcileScreen() {
  const { t } = useTranslation('bank')
  const [params, setParams] = useSearchParams()
  const accounts = useBankAccounts()
  const { counts } = useBankAccountTxnStats()
  // An id in the address that is not among the accounts falls back to the first account. The
  // result is undefined while the accounts load and when there are none, so later uses have to
  // allow for that.
  const account = accounts.data?.find(({ id }) => id === params.get('account')) ?? accounts.data?.[0]
  // Looked for only when the address has no parameters at all. The redirect adds the account
  // parameter, which makes this undefined on the next render and keeps it from firing again.
  const waiting = params.size === 0 ? accounts.data?.find(({ id }) => counts[id]) : undefined
  // Any other value of state counts as open. On the matched tab the header actions receive an
  // empty list, which disables proposing categories there.
  const isMatched = params.get('state') === 'matched'
  // The address counts pages from 1 and the code from 0: page=3 gives 2, and a missing page, 0 or
  // a negative number gives 0.
  const page = Math.max(0, Number(params.get('page') ?? 1) - 1)
  // Builds the parameters anew instead of editing them. The page is dropped unless it is passed
  // in, so choosing another account starts at its first page but stays on the same tab.
  const change = (next: Record<string, string>) =>
    setParams({ ...(account && { account: account.id }), ...(isMatched && { state: 'matched' }), ...next })
  const lines = useQuery(reconcileQuery({ accountId: account?.id ?? '', isMatched, page }))
  const { canEdit } = useBankRights()
  const rulesRoom = useLastRoom('till-rules')
  // Counts the lines of this page, not of the whole account. A full page is taken to mean that
  // another may follow. If the total is an exact multiple of the page size, the next page is empty
  // and the redirect below goes back to the first one. That redirect waits for real data, because
  // placeholder lines say nothing about the page asked for.
  const count = lines.data?.length ?? 0
  // The list of lines is keyed by account and tab, so a change of either mounts it afresh and
  // drops its state. Turning the page does not change the key.
  return (
    <Page
      title={t('reconcile.title', 'Reconcile')}
      ground="sheet"
      scrolls={false}
      path={
        <Link
          to="/finance/bank"
          className="touch-target relative text-sm text-muted-foreground hover:text-foreground max-sm:hidden"
        >
          {t('nav:bank', 'Bank')} /
        </Link>
      }
      beside={
        account &&
        (accounts.data?.length ?? 0) > 1 && (
          <DropdownSelect
            align="start"
            icon={Landmark}
            label={t('reconcile.account', 'Account')}
            options={(accounts.data ?? []).map(({ id, account_name }) => ({ value: id, label: account_name }))}
            value={account.id}
            onChange={(id) => change({ account: id })}
          />
        )
      }
      actions={
        <>
          <CompanyChoice />
          {canEdit && account && <ReconcileActions lines={isMatched ? [] : (lines.data ?? [])} />}
        </>
      }
    >
      {(account || accounts.isPending) && <ReconcileFigures account={account} />}
      <ReconcileTabs value={isMatched ? 'matched' : 'open'} accountId={account?.id} />
      {canEdit && (
        <div ref={rulesRoom} className="shrink-0">
          <TillRules />
        </div>
      )}
      {accounts.data?.length === 0 ? (
        <NoAccounts />
      ) : (
        <LedgerView
          query={lines}
          errorTitle={t('reconcile.failed', 'The lines could not be loaded')}
          empty={
            isMatched ? (
              <EmptyState icon={CircleCheckBig} title={t('reconcile.noneMatched', 'Nothing is matched yet')} />
            ) : undefined
          }
        >
          {(found) => (
            <ReconcileLines
              key={`${account?.id} ${isMatched}`}
              lines={found}
              currency={account?.currency ?? 'EUR'}
              isMatched={isMatched}
              canEdit={canEdit}
            />
          )}
        </LedgerView>
      )}
      {/* Who only follows a count finds what it counts, and stays there once that is matched. */}
      {waiting && <Navigate replace to={`?account=${waiting.id}`} />}
      {/* The last lines of a page were matched, or a link is old. */}
      {page > 0 && count === 0 && lines.isSuccess && !lines.isPlaceholderData && (
        <Navigate replace to={`?account=${account?.id}${isMatched ? '&state=matched' : ''}`} />
      )}
      {(page > 0 || count === pageSize) && (
        <Pagination
          first={page * pageSize}
          count={count}
          hasMore={count === pageSize}
          onPage={(step) => change({ page: String(page + 1 + step) })}
        />
      )}
    </Page>
  )
}

/**
 * Values stay undefined until the account and its statistics are known, so the labels are in place
 * before the numbers.
 */
function ReconcileFigures({ account }: { account: BankAccount | undefined }) {
  const { t, i18n } = useTranslation('bank')
  const stats = useBankAccountTxnStats()
  const write = (amount: number) => writeExactly(amount, account?.currency ?? '', i18n.language)
  // Undefined means not known yet, while zero is a real balance. The checks below compare with
  // undefined for that reason. With 1,000 at the bank and 940 matched, the difference is 60.
  const matched = account && stats.isKnown ? matchedBalance(account, stats) : undefined
  return (
    <FigureStrip
      figures={[
        {
          label: t('reconcile.left', 'Left to match'),
          value:
            account && stats.isKnown
              ? t('reconcile.lines', {
                  defaultValue_one: '1 line',
                  defaultValue_other: '{{count}} lines',
                  count: stats.counts[account.id] ?? 0,
                })
              : undefined,
        },
        { label: t('account.byBank', 'Balance by the bank'), value: account && write(account.current_balance) },
        { label: t('account.byMatches', 'Matched balance'), value: matched === undefined ? undefined : write(matched) },
        {
          label: t('reconcile.difference', 'Difference'),
          value: account && matched !== undefined ? write(account.current_balance - matched) : undefined,
        },
      ]}
    />
  )
}

/**
 * A line without a proposed category counts as 0 and one with it as 1, so the former compares as
 * -1 and goes first. Lines of the same sort keep their order, as sorting is stable.
 */
const uncategorizedFirst = (a: OpenLine, b: OpenLine) => Number(Boolean(a.ai_category)) - Number(Boolean(b.ai_category))

/** What can be done for all lines at once. On phones the words give way to their icons. */
function ReconcileActions({ lines }: { lines: OpenLine[] }) {
  const { t } = useTranslation('bank')
  const { autoMatch, isMatching } = useReconciliation()
  const { categorize, isCategorizing } = useAiCategorizeTransactions()
  // One list feeds both layouts below. Both are rendered and the screen width decides which is
  // visible, so an action added here appears in the two of them. Sorting makes a copy, which
  // leaves the lines held by the query untouched.
  const actions = [
    {
      icon: Sparkles,
      label: t('reconcile.propose', 'Propose categories'),
      loading: isCategorizing,
      disabled: lines.length === 0,
      // Those without one first, or the last ones would never have their turn.
      onClick: () => void categorize(lines.toSorted(uncategorizedFirst)).catch(() => undefined),
    },
    {
      icon: Play,
      label: t('rules.run', 'Run rules'),
      loading: isMatching,
      disabled: false,
      // A failed run ends here, so the click leaves no unhandled rejection behind.
      onClick: () => void autoMatch().catch(() => undefined),
    },
  ]
  return (
    <>
      <span className="flex gap-1 md:hidden">
        {actions.map((action) => (
          <IconButton key={action.label} {...action} />
        ))}
      </span>
      <span className="flex gap-2 max-md:hidden">
        {actions.map(({ label, ...action }, index) => (
          <Button key={label} variant={index === 0 ? 'ghost' : 'secondary'} {...action}>
            {label}
          </Button>
        ))}
      </span>
    </>
  )
}

/**
 * Shown once the accounts have loaded and the list is empty; while it is still undefined, the view
 * of the lines stands in this place.
 */
function NoAccounts() {
  const { t } = useTranslation('bank')
  const navigate = useNavigate()
  return (
    <EmptyState
      icon={Landmark}
      title={t('accounts.empty', 'No bank accounts yet')}
      text={t('accounts.use', 'Add your account and bring in its statement, and match every payment with your books')}
      actions={
        <Button variant="primary" onClick={() => void navigate('/finance/bank?new')}>
          {t('account.new', 'New Bank Account')}
        </Button>
      }
    />
  )
}
