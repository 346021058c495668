/*
 * Shares one daily total out over several campaigns. The dialog starts from the sum of the present
 * budgets, asks for a proposal, lists before and after for each campaign and then sends only the
 * budgets that differ. Two mutations hold the progress: once propose has data the list appears,
 * and once apply has data the outcomes appear and the action goes away. Editing the total throws
 * the proposal away, so the plan on screen belongs to the total above it. Reasons and Change only
 * draw what the dialog hands them.
 */
import { ArrowRight, CircleCheck, CircleSlash } from 'lucide-react'
import { useState } from 'react'
import { toCoins } from '~/packages/core/coins'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { MissingAI } from '~/shared/connections/MissingAI'
import { classes } from '~/shared/ui/classes'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { changeInPercent, formatAdMoney } from '~/modules/marketing/ads/ads'
import { useApplyBudgets, useOptimizeAdBudget } from './useAdOptimizer'

/**
 * A split can be asked for only where budget_type is "daily" and the currency is the same
 * throughout.
 */
type Campaign = { id: string; name: string; currency: string; budget_amount: number; budget_type: string }

/**
 * Takes the currency first, so that one call can serve several sums. The amounts are added before
 * toCoins sees them, once for the whole total: in plain JavaScript 0.1 + 0.2 gives
 * 0.30000000000000004, so the bare sum should not be shown or compared.
 */
const sumIn = (currency: string) => (amounts: number[]) =>
  toCoins(
    amounts.reduce((total, amount) => total + amount, 0),
    currency,
  )

/**
 * onApplied runs when the request to apply has been answered, even if single budgets in it were
 * refused. It does not close the dialog; that is left to onClose.
 */
type Props = { campaigns: Campaign[]; onApplied: () => void; onClose: () => void }

/** Has AI split a daily budget over several campaigns. All changes are seen, and confirmed at once. */
export function SplitBudgetDialog({ campaigns, onApplied, onClose }: Props) {
  const { t } = useTranslation('ads')
  // The first campaign speaks for all, and isOneKind checks the others against it. USD matters
  // only for an empty list.
  const currency = campaigns[0]?.currency ?? 'USD'
  const sum = sumIn(currency)
  // Worked out once, on the first render, so a later change of the campaigns does not overwrite a
  // total that somebody typed.
  const [total, setTotal] = useState<number | null>(() => sum(campaigns.map((one) => one.budget_amount)))
  const propose = useOptimizeAdBudget()
  const apply = useApplyBudgets()
  // Before there is a proposal both are empty objects, so lookups by id give undefined instead of
  // failing.
  const { suggested_allocation: plan = {}, current_allocation: before = {} } = propose.data ?? {}
  // Only real changes are sent. With before { a: 10, b: 20 } and plan { a: 15, b: 20 } the list
  // holds a alone, from 10 to 15. A campaign whose suggestion is missing or 0 is left out too, and
  // one without a known budget counts as 0 before.
  const changes = campaigns.flatMap(({ id }) => {
    const [currentBudget = 0, suggestedBudget] = [before[id], plan[id]]
    return suggestedBudget && suggestedBudget !== currentBudget
      ? [{ campaignId: id, currentBudget, suggestedBudget }]
      : []
  })
  // Amounts in different currencies cannot be added, so a mixed choice hides the field for the
  // total and disables the question.
  const isOneKind = campaigns.every((one) => one.currency === currency && one.budget_type === 'daily')
  // Stays undefined when the request itself fails, so the button remains and the same changes can
  // be sent again.
  const results = apply.data
  // True for a campaign that was to change but has no successful result, be it refused or not
  // reported at all. The last row then counts its old budget: with 10 to 15 done and 20 to 25
  // refused, it shows 35 and not 40.
  const isKept = (id: string) =>
    results && changes.some((one) => one.campaignId === id) && !results.some((one) => one.id === id && one.success)
  // A total of null or 0 sends nothing.
  const ask = () => total && propose.mutate({ campaignIds: campaigns.map(({ id }) => id), totalBudget: total })
  // Results are looked at first, because the proposal is still there after applying and would
  // otherwise offer the same changes again. A proposal without changes leads back to asking.
  const action = results
    ? undefined
    : propose.data && changes.length > 0
      ? {
          label: t('split.apply', {
            defaultValue_one: 'Change 1 budget',
            defaultValue_other: 'Change {{count}} budgets',
            count: changes.length,
          }),
          // This callback runs after the one inside useApplyBudgets, and not at all if the dialog
          // has been unmounted by then.
          onClick: () => apply.mutate(changes, { onSuccess: onApplied }),
          loading: apply.isPending,
        }
      : {
          label: t('split.ask', 'Propose a split'),
          onClick: ask,
          loading: propose.isPending,
          disabled: !total || !isOneKind,
        }
  return (
    <Dialog
      title={t('split.title', 'Split budget')}
      text={
        results
          ? undefined
          : t(
              'split.text',
              'Based on what each campaign brought in for its money in the last 30 days. Nothing changes until you confirm.',
            )
      }
      onClose={onClose}
      action={action}
    >
      {!isOneKind && (
        <p className="mb-4 rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
          {t('split.mixed', 'Choose campaigns that have a daily budget in the same currency.')}
        </p>
      )}
      {!results && isOneKind && (
        <MoneyField
          label={t('split.total', 'In all, a day')}
          currency={currency}
          min={0.01}
          value={total}
          disabled={apply.isPending}
          onChange={(amount) => {
            // Both steps belong together: without the reset, a plan made for 100 could still be
            // confirmed under a field that now says 200.
            setTotal(amount)
            propose.reset()
          }}
        />
      )}
      {propose.data && <Reasons answer={propose.data} total={total ?? 0} currency={currency} />}
      {propose.data && (
        <ul className="mt-3 divide-y border-y">
          {campaigns.map(({ id, name }) => (
            <Change
              key={id}
              name={name}
              before={before[id] ?? 0}
              after={plan[id] ?? 0}
              currency={currency}
              result={
                results && changes.some((one) => one.campaignId === id)
                  ? (results.find((one) => one.id === id) ?? 'left')
                  : undefined
              }
            />
          ))}
          <li className="flex justify-between gap-3 py-2.5 text-sm font-semibold">
            {t('split.sum', 'Together')}
            <span className="tnum flex items-center gap-2">
              {formatAdMoney(sum(Object.values(before)), { currency })}
              <ArrowRight
                size={14}
                aria-label={t('becomes', 'becomes')}
                className="text-subtle-foreground rtl:-scale-x-100"
              />
              {formatAdMoney(sum(campaigns.map(({ id }) => (isKept(id) ? before[id] : plan[id]) ?? 0)), { currency })}
            </span>
          </li>
        </ul>
      )}
    </Dialog>
  )
}

/**
 * Derived from the hook, so it follows BudgetPlan. Undefined is taken out because Reasons is drawn
 * only when there is an answer.
 */
type Proposal = NonNullable<ReturnType<typeof useOptimizeAdBudget>['data']>

/** Why it is split so, and what that may bring. */
function Reasons({ answer, total, currency }: { answer: Proposal; total: number; currency: string }) {
  const { t, i18n } = useTranslation('ads')
  const { reasoning, source, expected_roi_change: change, suggested_allocation: plan } = answer
  // What the plan does not use of the total: 100 with suggestions of 40 and 35 becomes 100 - 40 -
  // 35 = 25. Nothing is said about it at 0 or below.
  const left = sumIn(currency)([total, ...Object.values(plan).map((amount) => -amount)])
  // A percent format multiplies by 100, hence the division where it is used: a change of 12 goes
  // in as 0.12 and comes out as +12%.
  const share = new Intl.NumberFormat(i18n.language, { style: 'percent', signDisplay: 'exceptZero' })
  return (
    <div className="mt-4 grid gap-1.5 text-sm">
      {source === 'figures' ? (
        <MissingAI
          text={t('split.figures', 'AI is not available here yet, so this is based on your own figures alone.')}
        />
      ) : (
        <p>{reasoning}</p>
      )}
      {change > 0 && (
        <p className="text-muted-foreground">
          {t('split.brings', 'The same money could bring {{change}}, if the campaigns go on as before.', {
            change: share.format(change / 100),
          })}
        </p>
      )}
      {left > 0 && (
        <p className="text-amber-text">
          {t('split.left', '{{amount}} is left over, because budgets can only rise so far in one step.', {
            amount: formatAdMoney(left, { currency }),
          })}
        </p>
      )}
    </div>
  )
}

/**
 * Without a result the row shows the two budgets alone, with no line about the outcome.
 */
type ChangeProps = {
  name: string
  before: number
  after: number
  currency: string
  /** What became of it; "left" where one before it could not be changed. */
  result?: { success: boolean; error?: string } | 'left'
}

function Change({ name, before, after, currency, result }: ChangeProps) {
  const { t, i18n } = useTranslation('ads')
  // A hook has to run on each render, so null is passed where there is no error instead of
  // skipping the call.
  const problem = useStoredRefusal(result && result !== 'left' ? (result.error ?? null) : null)
  // Where no percentage can be given, the row shows 0%. A value of 25 is divided by 100 below and
  // appears as +25%.
  const percent = changeInPercent(before, after) ?? 0
  const share = new Intl.NumberFormat(i18n.language, {
    style: 'percent',
    signDisplay: 'exceptZero',
    maximumFractionDigits: 0,
  })
  // "left" has to be ruled out before success is read, since it is a string and not a result.
  const isDone = result && result !== 'left' && result.success
  const Outcome = isDone ? CircleCheck : CircleSlash
  return (
    <li className="py-2.5 text-sm">
      <span className="flex flex-wrap items-center justify-between gap-x-3 gap-y-1">
        <span className="min-w-40 flex-1 font-medium">{name}</span>
        <span className="tnum flex items-center gap-2">
          <span className="text-muted-foreground">{formatAdMoney(before, { currency })}</span>
          <ArrowRight
            size={14}
            aria-label={t('becomes', 'becomes')}
            className="text-subtle-foreground rtl:-scale-x-100"
          />
          <strong className="font-semibold">{formatAdMoney(after, { currency })}</strong>
          <span className="w-12 text-end text-xs text-muted-foreground">{share.format(percent / 100)}</span>
        </span>
      </span>
      {result && (
        <span
          className={classes('mt-1 flex items-center gap-1.5 text-xs', isDone ? 'text-green-text' : 'text-red-text')}
        >
          <Outcome size={14} aria-hidden />
          {isDone
            ? t('split.done', 'Changed')
            : result === 'left'
              ? t('split.notTried', 'Not changed, because the one before it could not be changed')
              : problem}
        </span>
      )}
    </li>
  )
}
