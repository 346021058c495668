import { useTranslation } from '~/packages/core/languages/useTranslation'
import { accountTypes, isAccountType, type Account } from '~/modules/finance/services/accounts'
import { Tag } from '~/shared/ui/Tag'

type Props = {
  account: Pick<Account, 'id' | 'name' | 'code' | 'account_type' | 'tax_rate' | 'is_active'>
  /** The percentage of a tax code; undefined for one that nobody knows. */
  taxRateOf: (code: string) => number | undefined
  onOpen?: () => void
}

const typeColors: Record<string, string> = {
  asset: 'blue',
  liability: 'orange',
  equity: 'purple',
  revenue: 'green',
  expense: 'amber',
  direct_cost: 'amber',
}

/** An account of the books on a phone, with all there is to say about it. */
export function AccountListCard({ account, taxRateOf, onOpen }: Props) {
  const { t } = useTranslation('finance')
  const { name, code, account_type, tax_rate, is_active } = account
  const type = isAccountType(account_type) ? accountTypes[account_type].label : undefined
  const rate = tax_rate ? taxRateOf(tax_rate) : undefined
  return (
    <li className="border-b border-border/70">
      <button
        type="button"
        disabled={!onOpen}
        onClick={onOpen}
        className="ring-inset-focus block w-full px-4 py-2.5 text-start text-sm active:bg-pressed"
      >
        <span className="flex items-baseline gap-3">
          <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
          <span className="font-mono text-xs text-muted-foreground">{code}</span>
        </span>
        <span className="mt-1.5 flex flex-wrap items-center gap-1.5 text-xs text-muted-foreground">
          <Tag color={typeColors[account_type]}>{type ? t(type.key, type.english) : account_type}</Tag>
          {tax_rate}
          {rate !== undefined && <Tag color={rate > 0 ? 'blue' : undefined}>{rate}%</Tag>}
          <Tag color={is_active ? 'green' : undefined}>
            {is_active ? t('account.stateActive', 'Active') : t('account.stateInactive', 'Inactive')}
          </Tag>
        </span>
      </button>
    </li>
  )
}
