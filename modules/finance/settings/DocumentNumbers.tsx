import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FormSection } from '~/shared/ui/FormSection'
import { TextField } from '~/shared/ui/TextField'
import { prefixesQuery, savePrefix, usualPrefixes, type Prefixes } from './numbersData'

/** With what the numbers of invoices, bills and entries begin. */
export function DocumentNumbers({ canEdit }: { canEdit: boolean }) {
  const { t } = useTranslation('finance')
  const { data: stored } = useQuery(prefixesQuery(useWorkspaceId()))
  if (stored === undefined) return null
  const labels: [keyof Prefixes, string][] = [
    ['invoice_number_prefix', t('numbers.invoice', 'Invoices begin with')],
    ['bill_number_prefix', t('numbers.bill', 'Bills without a number begin with')],
    ['journal_prefix', t('numbers.entry', 'Ledger entries begin with')],
  ]
  return (
    <FormSection
      title={t('numbers.title', 'Numbers')}
      text={t('numbers.text', 'Another beginning counts from 1. What exists keeps its number.')}
    >
      {labels.map(([name, label]) => (
        <PrefixField key={name} name={name} label={label} stored={stored[name] ?? ''} canEdit={canEdit} />
      ))}
    </FormSection>
  )
}

type Props = { name: keyof Prefixes; label: string; stored: string; canEdit: boolean }

function PrefixField({ name, label, stored, canEdit }: Props) {
  const { t } = useTranslation('finance')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const [typed, setTyped] = useState<string>()
  const save = useMutation({
    mutationFn: (prefix: string) => savePrefix(workspaceId, name, prefix),
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['finance-settings'] })
      setTyped(undefined)
    },
    meta: { failureTitle: t('numbers.failed', 'The numbers could not be changed') },
  })
  const prefix = typed ?? stored
  return (
    <TextField
      label={label}
      help={`${prefix.trim() || usualPrefixes[name]}-00042`}
      maxLength={12}
      disabled={!canEdit || save.isPending}
      value={prefix}
      onChange={setTyped}
      onBlur={() => typed !== undefined && typed.trim() !== stored && save.mutate(typed.trim())}
    />
  )
}
