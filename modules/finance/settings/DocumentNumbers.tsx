import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FormSection } from '~/shared/ui/FormSection'
import { TextField } from '~/shared/ui/TextField'
import { invoicePrefixQuery, saveInvoicePrefix } from './numbersData'

/** With what the numbers of invoices begin. */
export function DocumentNumbers({ canEdit }: { canEdit: boolean }) {
  const { t } = useTranslation('finance')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { data: stored } = useQuery(invoicePrefixQuery(workspaceId))
  const [typed, setTyped] = useState<string>()
  const save = useMutation({
    mutationFn: (prefix: string) => saveInvoicePrefix(workspaceId, prefix),
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['finance-settings'] })
      setTyped(undefined)
    },
    meta: { failureTitle: t('numbers.failed', 'The numbers could not be changed') },
  })
  if (stored === undefined) return null
  const prefix = typed ?? stored
  return (
    <FormSection
      title={t('numbers.title', 'Numbers')}
      text={t('numbers.text', 'Another beginning counts from 1. Invoices that exist keep their numbers.')}
    >
      <TextField
        label={t('numbers.invoice', 'Invoices begin with')}
        help={`${prefix.trim() || 'INV'}-00042`}
        maxLength={12}
        disabled={!canEdit || save.isPending}
        value={prefix}
        onChange={setTyped}
        onBlur={() => typed !== undefined && typed.trim() !== stored && save.mutate(typed.trim())}
      />
    </FormSection>
  )
}
