/*
 * Draws the tabs shared by the reconcile and rules pages. Choosing one navigates to its address,
 * and the page found there says through value which tab is current, so no state is kept here.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { useBankAccountTxnStats } from '~/modules/finance/bank/bankData'
import { Tabs } from '~/shared/ui/Tabs'

type Props = { value: 'open' | 'matched' | 'rules'; accountId?: string }

/** What is open, what is done, and the rules that help with it. */
export function ReconcileTabs({ value, accountId }: Props) {
  const { t } = useTranslation('bank')
  const navigate = useNavigate()
  // An account missing from the counts has 0 open lines. Without an accountId, as on the rules
  // page, no number is shown, and the addresses leave the account out.
  const { counts } = useBankAccountTxnStats()
  const addresses = {
    open: `/finance/bank/reconcile${accountId ? `?account=${accountId}` : ''}`,
    matched: `/finance/bank/reconcile?state=matched${accountId ? `&account=${accountId}` : ''}`,
    rules: '/finance/bank/rules',
  }
  return (
    <Tabs
      isPageWide
      label={t('reconcile.title', 'Reconcile')}
      tabs={[
        { value: 'open', label: t('line.open', 'To match'), count: accountId ? (counts[accountId] ?? 0) : undefined },
        { value: 'matched', label: t('line.matched', 'Matched') },
        { value: 'rules', label: t('rules.title', 'Rules') },
      ]}
      value={value}
      onChange={(next) => void navigate(addresses[next])}
    />
  )
}
