import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { normalizeBackendError } from '~/packages/db/backendError'
import type { LegalEntity } from '~/shared/companies/companies'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { FormSection } from '~/shared/ui/FormSection'
import { TextField } from '~/shared/ui/TextField'
import { prefixesQuery, saveLetters, savePrefix, usualPrefixes, type Prefixes } from './numbersData'

/** With what the numbers of invoices, bills and entries begin. */
export function DocumentNumbers({ canEdit }: { canEdit: boolean }) {
  const { t } = useTranslation('finance')
  const { data: stored } = useQuery(prefixesQuery(useWorkspaceId()))
  const { entities } = useWorkspaceEntities()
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
      {entities.map((company) => (
        <LettersField
          key={company.id}
          company={company}
          prefix={stored.invoice_number_prefix || usualPrefixes.invoice_number_prefix}
          canEdit={canEdit}
        />
      ))}
    </FormSection>
  )
}

type LettersProps = { company: LegalEntity; prefix: string; canEdit: boolean }

/** What stands before all numbers of a further company, so that each counts for itself. */
function LettersField({ company, prefix, canEdit }: LettersProps) {
  const { t } = useTranslation('finance')
  const queryClient = useQueryClient()
  const stored = company.number_letters ?? ''
  const [typed, setTyped] = useState<string>()
  const letters = (typed ?? stored).trim().toUpperCase()
  const save = useMutation({
    mutationFn: () => saveLetters(company.id, letters),
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['equity-entities'] })
      setTyped(undefined)
    },
    meta: { tellsFailure: true },
  })
  if (company.is_primary && !stored) return null
  const isTaken = normalizeBackendError(save.error).code === '23505'
  const isReadable = /^[A-Z0-9]{1,6}$/.test(letters)
  return (
    <TextField
      label={t('numbers.letters', 'Numbers of {{company}} begin with', { company: company.entity_name })}
      help={`${letters}-${prefix}-00042`}
      problem={
        !isReadable
          ? t('numbers.lettersOnly', 'Up to six letters and digits')
          : save.isError
            ? isTaken
              ? t('numbers.lettersTaken', 'Another entity has these letters')
              : t('numbers.failed', 'The numbers could not be changed')
            : undefined
      }
      maxLength={6}
      disabled={!canEdit || save.isPending}
      value={typed ?? stored}
      onChange={setTyped}
      onBlur={() => isReadable && letters !== stored && save.mutate()}
    />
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
