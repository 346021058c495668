import { Landmark, ListChecks, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useNavigate, useSearchParams } from 'react-router'
import {
  useBankAccounts,
  useBankAccountTxnStats,
  useBankBooks,
  type BankAccount,
} from '~/modules/finance/bank/bankData'
import { matchedBalance, type BankAccountTxnStats } from '~/modules/finance/bank/bankStats'
import { useBankRights } from '~/modules/finance/bank/useBankRights'
import { Amount } from '~/modules/finance/services/cells'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { CompanyChoice } from '~/shared/companies/CompanyChoice'
import { TextLink } from '~/shared/ui/TextLink'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { Page } from '~/shared/ui/Page'
import { BankAccountWizard } from './BankAccountWizard'
import { BankLogo } from './BankLogo'
import { BankSyncStatusBadge } from './BankSyncStatusBadge'
import { EditAccountDialog } from './EditAccountDialog'
import { TotalBankBalance } from './TotalBankBalance'
import { SideButton } from '~/shared/ui/SideButton'

/** What the company has at its banks. */
export function BankScreen() {
  const { t } = useTranslation('bank')
  const navigate = useNavigate()
  const [params, setParams] = useSearchParams()
  const accounts = useBankAccounts()
  const stats = useBankAccountTxnStats()
  const books = useBankBooks()
  const { canEdit } = useBankRights()
  const close = () => setParams('', { replace: true })
  const payable = params.get('number')
  const add = canEdit && (
    <HeaderButton icon={Plus} label={t('account.new', 'New Bank Account')} onClick={() => setParams('new=')} />
  )
  return (
    <Page
      title={t('nav:bank', 'Bank')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          <CompanyChoice />
          {(accounts.data?.length ?? 0) > 0 && (
            <SideButton
              icon={ListChecks}
              label={t('reconcile.title', 'Reconcile')}
              onClick={() => void navigate('/finance/bank/reconcile')}
            />
          )}
          {add}
        </>
      }
    >
      <div className="scroll-region">
        <LedgerView
          query={accounts}
          errorTitle={t('accounts.failed', 'Bank accounts could not be loaded')}
          empty={
            <EmptyState
              icon={Landmark}
              title={t('accounts.empty', 'No bank accounts yet')}
              text={t(
                'accounts.use',
                'Add your account and bring in its statement, and match every payment with your books',
              )}
              actions={add}
            />
          }
        >
          {(rows) => (
            <>
              <div className="px-4 pb-5 md:px-6">
                <p className="text-xs text-muted-foreground">{t('accounts.total', 'In all accounts')}</p>
                <TotalBankBalance accounts={rows} />
              </div>
              <div
                aria-hidden
                className={`${columns} h-9 border-y text-xs font-medium text-muted-foreground max-md:hidden!`}
              >
                <span>{t('reconcile.account', 'Account')}</span>
                <span>{t('line.open', 'To match')}</span>
                <span className="text-end">{t('account.byBank', 'Balance by the bank')}</span>
                <span className="text-end">{t('account.byMatches', 'Matched balance')}</span>
              </div>
              <ul aria-label={t('accounts.title', 'Bank accounts')} className="divide-y border-b max-md:border-t">
                {rows.map((account) => (
                  <AccountRow
                    key={account.id}
                    account={account}
                    stats={stats}
                    difference={books.get(account.id)?.difference}
                  />
                ))}
              </ul>
            </>
          )}
        </LedgerView>
      </div>
      {params.has('new') && canEdit && <BankAccountWizard onClose={close} />}
      {payable !== null && canEdit && accounts.data && (
        <AccountToPay accounts={accounts.data} currency={payable} onClose={close} />
      )}
    </Page>
  )
}

type PayProps = { accounts: BankAccount[]; currency: string; onClose: () => void }

/** Where invoices lead that name no account: to the one that is here already and lacks its number, else to a new one. */
function AccountToPay({ accounts, currency, onClose }: PayProps) {
  const [account] = useState(() => accounts.find((one) => one.currency === currency) ?? accounts[0])
  return account ? <EditAccountDialog account={account} onClose={onClose} /> : <BankAccountWizard onClose={onClose} />
}

const columns = 'grid grid-cols-[minmax(0,1fr)_9rem_11rem_11rem] items-center gap-4 px-4 md:px-6'

type RowProps = { account: BankAccount; stats: BankAccountTxnStats; difference: number | undefined }

function AccountRow({ account, stats, difference }: RowProps) {
  const { t } = useTranslation('bank')
  const { id, account_name, bank_name, provider, currency, account_number_masked, current_balance } = account
  const open = stats.counts[id] ?? 0
  const facts = [bank_name, account_number_masked].filter(Boolean).join(' · ')
  const lines = t('reconcile.lines', { defaultValue_one: '1 line', defaultValue_other: '{{count}} lines', count: open })
  return (
    <li
      className={`${columns} relative py-3 text-sm hover:bg-hover max-md:grid-cols-[minmax(0,1fr)_auto] max-md:gap-y-0.5`}
    >
      <span className="flex min-w-0 items-center gap-3 max-md:row-span-2">
        <BankLogo bankId={provider === 'manual' ? null : provider} bankName={bank_name ?? account_name} />
        <span className="min-w-0">
          <Link
            to={`/finance/bank/${id}`}
            className="block truncate font-medium outline-none after:absolute after:inset-0 focus-visible:after:outline-2 focus-visible:after:-outline-offset-2 focus-visible:after:outline-ring"
          >
            {account_name}
          </Link>
          <span className="flex items-center gap-2 text-xs text-muted-foreground">
            {facts && <span className="truncate">{facts}</span>}
            <BankSyncStatusBadge account={account} />
          </span>
        </span>
      </span>
      <span className="relative max-md:order-last max-md:text-end max-md:text-xs">
        {open > 0 ? (
          <TextLink to={`/finance/bank/reconcile?account=${id}`}>{lines}</TextLink>
        ) : difference ? (
          <span className="text-amber-text">{t('books.differ', 'The books differ')}</span>
        ) : (
          difference === 0 && <span className="text-muted-foreground">{t('reconcile.allDone', 'All matched')}</span>
        )}
      </span>
      <span className="text-end font-medium">
        <Amount value={current_balance} currency={currency} />
      </span>
      <span className="text-end text-muted-foreground max-md:hidden">
        <Amount value={matchedBalance(account, stats)} currency={currency} />
      </span>
    </li>
  )
}
