import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Combobox } from '~/shared/ui/Combobox'
import type { FieldSize } from '~/shared/ui/fieldBox'
import type { FieldWords } from '~/shared/ui/FormField'
import { accountName } from './accounts'
import { accountsQuery } from './accountsQuery'

type Props = FieldWords & {
  value: string | null
  onChange: (id: string | null) => void
  placeholder?: string
  size?: FieldSize
  disabled?: boolean
}

/** An account of the books, found by its number or name. */
export function AccountPicker(props: Props) {
  const { data } = useQuery(accountsQuery(useWorkspaceId()))
  const options = useMemo(
    () =>
      (data ?? [])
        .filter(({ id, is_active }) => is_active || id === props.value)
        .map((account) => ({ value: account.id, label: accountName(account) })),
    [data, props.value],
  )
  return <Combobox {...props} options={options} />
}
