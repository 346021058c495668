import { writePercent } from '~/packages/core/languages/writePercent'
import { Pencil, Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { accountTypeKeys, accountTypes, normalSide, type Account } from '~/packages/core/reports/accounts'
import { sumOf } from '~/packages/core/sumOf'
import { taxRateOf } from '~/modules/finance/services/taxRegions'
import { useLedgerAmounts } from '~/modules/finance/services/useLedgerAmounts'
import { useTaxJurisdiction } from '~/modules/finance/services/useTaxJurisdiction'
import type { useTrialBalance } from '~/modules/finance/services/useTrialBalance'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Tag } from '~/shared/ui/Tag'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { buildAccountTree, treeLines, type AccountNode } from './accountTree'

type Props = {
  accounts: Account[]
  /** What stands on them today; those without an entry are not among it. */
  balances: ReturnType<typeof useTrialBalance>
  /** Without them the accounts can only be read. */
  onOpen?: (account: Account) => void
  onAddBelow?: (account: Account) => void
}

const head = 'sticky top-0 z-sticky h-9 border-y bg-card px-3 font-medium'
const start = 'ps-4 md:ps-6'
const end = 'pe-4 text-end md:pe-6'

/** The accounts by the parts of the statements, each below the one that it belongs to, with what stands on it. */
export function AccountTable({ accounts, balances, ...acts }: Props) {
  const { t } = useTranslation('finance')
  const isPhone = useIsMobile()
  const { currency, write } = useLedgerAmounts()
  const { template } = useTaxJurisdiction()
  const rows = new Map(balances.data?.map((row) => [row.account_id, row]))
  /** As it grows on its usual side. */
  const balanceOf = ({ id, account_type }: Account) => {
    const { debit = 0, credit = 0 } = rows.get(id) ?? {}
    return normalSide(account_type) === 'debit' ? debit - credit : credit - debit
  }
  const written = (amount: number) =>
    balances.isPending ? (
      <Skeleton size="inline" />
    ) : amount === 0 || balances.isError ? (
      <span className="text-subtle-foreground">—</span>
    ) : (
      write(amount)
    )
  return (
    <table
      aria-label={t('tabs.accounts', 'Accounts')}
      className="w-full table-fixed border-separate border-spacing-0 text-sm"
    >
      <thead>
        <tr className="text-start text-xs text-muted-foreground">
          <th scope="col" className={classes(head, start, 'w-17 text-start md:w-24')}>
            {t('accountNumber', 'Number')}
          </th>
          <th scope="col" className={classes(head, 'text-start')}>
            {t('accountName', 'Account')}
          </th>
          <th scope="col" className={classes(head, 'w-1/5 text-start max-md:hidden')}>
            {t('bills:lines.tax', 'Tax')}
          </th>
          <th scope="col" className={classes(head, end, 'w-32 md:w-48')}>
            {t('balanceIn', 'Balance, {{currency}}', { currency })}
          </th>
        </tr>
      </thead>
      {accountTypeKeys.map((type) => {
        const lines = treeLines(buildAccountTree(accounts.filter(({ account_type }) => account_type === type)))
        const { plural } = accountTypes[type]
        const cell = 'sticky top-9 z-1 h-10 border-b bg-card pt-2 font-semibold'
        return (
          lines.length > 0 && (
            <tbody key={type}>
              <tr>
                <th scope="rowgroup" colSpan={2} className={classes(cell, start, 'text-start')}>
                  {t(plural.key, plural.english)}
                </th>
                <td colSpan={isPhone ? 1 : 2} className={classes(cell, end, 'tnum')}>
                  {written(sumOf(lines.map(balanceOf)))}
                </td>
              </tr>
              {lines.map((line) => (
                <AccountRow
                  key={line.id}
                  account={line}
                  rate={line.tax_rate ? (taxRateOf(line, template) ?? undefined) : undefined}
                  balance={written(balanceOf(line))}
                  {...acts}
                />
              ))}
            </tbody>
          )
        )
      })}
    </table>
  )
}

/** As long as a first chart, in rows of the same height. */
export const AccountSkeleton = () => (
  <div aria-hidden className="animate-skeleton">
    <div className="h-9 border-y" />
    {Array.from({ length: 24 }, (_, row) => (
      <div key={row} className="flex h-8 items-center gap-9 border-b border-border/70 px-4 md:px-6 pointer-coarse:h-11">
        <span className="h-2.5 w-9 rounded-full bg-muted" />
        <span className="h-2.5 w-40 rounded-full bg-muted" />
        <span className="ms-auto h-2.5 w-16 rounded-full bg-muted" />
      </div>
    ))}
  </div>
)

type RowProps = Pick<Props, 'onOpen' | 'onAddBelow'> & {
  account: AccountNode<Account>
  /** The percentage of its tax code; undefined for one that nobody knows. */
  rate: number | undefined
  balance: ReactNode
}

function AccountRow({ account, rate, balance, onOpen, onAddBelow }: RowProps) {
  const { t, i18n } = useTranslation('finance')
  const { code, name, level, is_active, tax_rate } = account
  const tax = tax_rate && (
    <>
      {tax_rate}
      {rate !== undefined && <span className="ms-2">{writePercent(rate, i18n.language)}</span>}
    </>
  )
  const cell = 'h-8 border-b border-border/70 pointer-coarse:h-11'
  const look = classes(
    'ring-inset-focus block max-w-full text-start max-md:wrap-anywhere md:truncate',
    is_active ? 'font-medium' : 'text-muted-foreground',
  )
  return (
    <tr className="group/row relative hover:bg-hover">
      <td className={classes(cell, start, 'tnum text-muted-foreground')}>{code}</td>
      <td className={classes(cell, 'px-3')}>
        <div className="flex min-w-0 items-center gap-2" style={{ paddingInlineStart: level * 20 }}>
          <span className="min-w-0">
            {onOpen ? (
              <button
                type="button"
                onClick={() => onOpen(account)}
                className={classes(look, 'after:absolute after:inset-0')}
              >
                {name}
              </button>
            ) : (
              <span className={look}>{name}</span>
            )}
            {tax && <span className="block text-xs text-muted-foreground md:hidden">{tax}</span>}
          </span>
          {!is_active && <Tag>{t('account.resting', 'Not in use')}</Tag>}
        </div>
      </td>
      <td className={classes(cell, 'tnum px-3 text-muted-foreground max-md:hidden')}>{tax}</td>
      <td className={classes(cell, end, 'tnum')}>
        <span className="flex items-center justify-end gap-2">
          {onOpen && onAddBelow && (
            <span className="relative opacity-0 group-hover/row:opacity-100 focus-within:opacity-100 has-data-[state=open]:opacity-100 max-md:hidden pointer-coarse:opacity-100">
              <MoreMenu
                name={name}
                size="sm"
                entries={[
                  { label: t('account.edit', 'Edit Account'), icon: Pencil, onSelect: () => onOpen(account) },
                  {
                    label: t('account.addBelow', 'Add account below'),
                    icon: Plus,
                    onSelect: () => onAddBelow(account),
                  },
                ]}
              />
            </span>
          )}
          {balance}
        </span>
      </td>
    </tr>
  )
}
