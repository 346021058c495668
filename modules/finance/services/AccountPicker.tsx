import { useMemo } from 'react'
import { Combobox } from '~/shared/ui/Combobox'
import type { FieldSize } from '~/shared/ui/fieldBox'
import type { FieldWords } from '~/shared/ui/FormField'
import { accountName, type AccountType } from '~/packages/core/reports/accounts'
import { useAccounts } from './useAccounts'

type Props = FieldWords & {
  value: string | null
  onChange: (id: string | null) => void
  placeholder?: string
  /** Only accounts of these types, the first ones first. */
  types?: AccountType[]
  /** What postings use without a choice: its account stands where nothing is chosen. */
  usualRole?: string
  size?: FieldSize
  disabled?: boolean
}

/** An account of the books, found by its number or name. */
export function AccountPicker({ types, usualRole, ...props }: Props) {
  const data = useAccounts()
  const options = useMemo(() => {
    const placeOf = ({ account_type }: { account_type: string }) =>
      types ? types.findIndex((type) => type === account_type) : 0
    return (data ?? [])
      .filter((account) => account.id === props.value || (account.is_active && placeOf(account) >= 0))
      .toSorted((one, other) => placeOf(one) - placeOf(other))
      .map((account) => ({ value: account.id, label: accountName(account) }))
  }, [data, props.value, types])
  const usual = usualRole && data?.find(({ role }) => role === usualRole)
  return <Combobox {...props} options={options} placeholder={usual ? accountName(usual) : props.placeholder} />
}
