import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { financialYearQuery, saveFinancialYear } from '~/modules/finance/services/financialYear'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FormSection } from '~/shared/ui/FormSection'
import { Select } from '~/shared/ui/Select'

/** The month in which the financial year begins. */
export function FinancialYear({ canEdit }: { canEdit: boolean }) {
  const { t, i18n } = useTranslation('finance')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { data: month } = useQuery(financialYearQuery(workspaceId))
  const save = useMutation({
    mutationFn: (next: number) => saveFinancialYear(workspaceId, next),
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['finance-settings'] }),
    meta: { failureTitle: t('year.failed', 'The financial year could not be changed') },
  })
  if (month === undefined) return null
  const names = new Intl.DateTimeFormat(i18n.language, { month: 'long' })
  return (
    <FormSection
      title={t('year.title', 'Financial year')}
      text={t('year.text', 'Reports begin with this month, for all entities.')}
    >
      <Select
        label={t('year.begins', 'Begins in')}
        disabled={!canEdit || save.isPending}
        options={Array.from({ length: 12 }, (_, index) => ({
          value: String(index + 1),
          label: names.format(new Date(2026, index, 1)),
        }))}
        value={String(save.isPending ? save.variables : month)}
        onChange={(next) => save.mutate(Number(next))}
      />
    </FormSection>
  )
}
