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
  /** Only accounts of these types. */
  types?: AccountType[]
  /** What postings use without a choice: its account stands where nothing is chosen. */
  usualRole?: string
  size?: FieldSize
  disabled?: boolean
}

/** An account of the books, found by its number or name. */
export function AccountPicker({ types, usualRole, ...props }: Props) {
  const data = useAccounts()
  const options = useMemo(
    () =>
      (data ?? [])
        .filter(
          ({ id, is_active, account_type }) =>
            id === props.value || (is_active && (!types || types.some((type) => type === account_type))),
        )
        .map((account) => ({ value: account.id, label: accountName(account) })),
    [data, props.value, types],
  )
  const usual = usualRole && data?.find(({ role }) => role === usualRole)
  return <Combobox {...props} options={options} placeholder={usual ? accountName(usual) : props.placeholder} />
}
