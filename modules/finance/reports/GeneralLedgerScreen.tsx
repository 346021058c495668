import { useQuery } from '@tanstack/react-query'
import { BookOpen } from 'lucide-react'
import { plainCoins } from '~/packages/core/coins'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { accountName, accountTypes, isAccountType } from '~/modules/finance/services/accounts'
import { accountsQuery } from '~/modules/finance/services/accountsQuery'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { entryAddress, kindOfSource } from '~/modules/finance/services/postings'
import { useLedgerAmounts } from '~/modules/finance/services/useLedgerAmounts'
import { useFeatures } from '~/shared/nav/featureContext'
import { Combobox } from '~/shared/ui/Combobox'
import { addDays, writeDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import type { Sheet, SheetRow } from './sheet'
import { SheetTable } from './SheetTable'
import { StatementPage } from './StatementPage'
import { sumOf } from '~/modules/finance/services/sumOf'
import { generalLedger, type LedgerAccountRow } from './statements'
import { ledgerLinesQuery } from './statementsData'
import { useStatement } from './useStatement'

const csvRows = (accounts: LedgerAccountRow[], period: string, currency: string): string[][] => {
  const money = (amount: number) => plainCoins(amount, currency)
  return [
    ['General Ledger'],
    ['Period', period],
    ['Currency', currency],
    [''],
    ...accounts.flatMap(({ code, name, account_type, entries, opening_balance, closing_balance }) => [
      [`${code} — ${name}`, account_type],
      ['Date', 'Reference', 'Description', 'Debit', 'Credit', 'Balance'],
      ['', '', 'Opening Balance', '', '', money(opening_balance)],
      ...entries.map(({ entry_date, reference, description, debit, credit, running_balance }) => [
        entry_date,
        reference ?? '',
        description ?? '',
        debit === 0 ? '' : money(debit),
        credit === 0 ? '' : money(credit),
        money(running_balance),
      ]),
      [
        '',
        '',
        'Total',
        money(sumOf(entries.map(({ debit }) => debit))),
        money(sumOf(entries.map(({ credit }) => credit))),
        money(closing_balance),
      ],
      [''],
    ]),
  ]
}

/** Every movement of an account, or of all, with its running sum. Each leads to the document behind it. */
export function GeneralLedgerScreen() {
  const { t, i18n } = useTranslation('reports')
  const { records } = useFeatures()
  const statement = useStatement('this-month')
  const { workspaceId, range, entityId, params, change, hrefOf } = statement
  const accountId = params.get('account')
  const { currency } = useLedgerAmounts()
  const { data: accounts = [] } = useQuery(accountsQuery(workspaceId))
  const lines = useQuery(ledgerLinesQuery(workspaceId, range, entityId, accountId))
  const found = generalLedger(lines.data ?? [], accounts)
  const isEmpty = lines.data !== undefined && found.length === 0

  const rowsOf = (account: LedgerAccountRow): SheetRow[] => [
    {
      id: account.id,
      kind: 'title',
      code: account.code,
      name: account.name,
      cells: [
        isAccountType(account.account_type)
          ? t(accountTypes[account.account_type].label.key, accountTypes[account.account_type].label.english)
          : account.account_type,
      ],
    },
    ...account.entries.map((line) => {
      const source = records.find(({ kind }) => kind === kindOfSource(line.source_type))
      return {
        id: line.line_id,
        name: line.description ?? line.reference ?? '',
        cells: [
          writeDay(line.entry_date, i18n.language),
          line.reference,
          line.debit || null,
          line.credit || null,
          line.running_balance,
        ],
        href: source && line.source_id ? source.href(line.source_id) : entryAddress(line.entry_id),
      }
    }),
    {
      id: `${account.id} sum`,
      kind: 'sum',
      name: t('finance:total', 'Total'),
      cells: [
        null,
        null,
        sumOf(account.entries.map(({ debit }) => debit)),
        sumOf(account.entries.map(({ credit }) => credit)),
        account.closing_balance,
      ],
    },
  ]
  const sheet: Sheet = {
    currency,
    columns: [
      { label: t('finance:description', 'Description') },
      { label: t('finance:date', 'Date'), isText: true },
      { label: t('finance:reference', 'Reference'), isText: true },
      { label: t('finance:debitIn', 'Debit, {{currency}}', { currency }) },
      { label: t('finance:creditIn', 'Credit, {{currency}}', { currency }) },
      { label: t('runningSum', 'Running sum') },
    ],
    rows: found.flatMap(rowsOf),
  }
  const title = t('generalLedger', 'General Ledger')
  const account = accounts.find(({ id }) => id === accountId)
  const before = hrefOf('trial-balance', { day: addDays(range.startDate, -1) })
  return (
    <StatementPage
      type="general_ledger"
      title={title}
      statement={statement}
      span="range"
      subject={account && accountName(account)}
      sheets={found.length > 0 ? [sheet] : undefined}
      csv={{
        name: `general-ledger-${range.startDate}-to-${range.endDate}`,
        rows: () => csvRows(found, `${range.startDate} → ${range.endDate}`, currency),
      }}
      choices={
        <div className="w-64 max-sm:w-full">
          <Combobox
            label={t('finance:accountName', 'Account')}
            hideLabel
            size="sm"
            placeholder={t('allAccounts', 'All accounts')}
            options={accounts.map((one) => ({ value: one.id, label: accountName(one) }))}
            value={accountId}
            onChange={(next) => change({ account: next })}
          />
        </div>
      }
    >
      {(scroller) => (
        <>
          <p className="px-4 pb-3 text-sm text-muted-foreground md:px-6">
            {t('fromZero', 'The running sum of each account begins at 0 on the first day of this period.')}{' '}
            <Link to={before} className="text-primary-text hover:underline">
              {t('before', 'What was there before')}
            </Link>
          </p>
          <LedgerView query={lines} errorTitle={t('ledgerFailed', 'The general ledger could not be loaded')}>
            {() =>
              isEmpty ? (
                <EmptyState
                  icon={BookOpen}
                  title={t('noMovements', 'Nothing was posted in this period')}
                  text={t('chooseOther', 'Choose another period or entity')}
                />
              ) : (
                <SheetTable label={title} sheet={sheet} scroller={scroller} />
              )
            }
          </LedgerView>
        </>
      )}
    </StatementPage>
  )
}
