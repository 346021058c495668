import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import {
  financeApproversQuery,
  saveFinanceApprovers,
  type FinanceApprovers,
} from '~/modules/finance/services/financeApprovers'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { FormSection } from '~/shared/ui/FormSection'
import { TextLink } from '~/shared/ui/TextLink'
import { PersonPicker } from '~/shared/ui/PersonPicker'

/** Who is proposed where somebody asks whether a bill may be paid. */
export function Approvers() {
  const { t } = useTranslation('finance')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const people = useWorkspacePeople()
  const canEdit = useModuleAccess().canAccess('finance', 'manage')
  const { data: stored } = useQuery(financeApproversQuery(workspaceId))
  const save = useMutation({
    mutationFn: (next: FinanceApprovers) => saveFinanceApprovers(workspaceId, next),
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['finance-approvers'] }),
    meta: { failureTitle: t('approvers.failed', 'The approvers could not be changed') },
  })
  const shown = save.isPending ? save.variables : stored
  if (!shown) return null
  return (
    <FormSection
      title={t('approvers.title', 'Approvals')}
      text={t('approvers.text', 'Who is proposed when somebody asks whether a bill may be paid.')}
    >
      <PersonPicker
        multiple
        label={t('approvers.chain', 'Approvers')}
        placeholder={t('approvers.none', 'Administrators')}
        disabled={!canEdit}
        people={people}
        value={shown.approver_chain}
        onChange={(approver_chain) => save.mutate({ ...shown, approver_chain })}
      />
      <PersonPicker
        label={t('approvers.fallback', 'If nobody is named')}
        placeholder={t('approvers.none', 'Administrators')}
        disabled={!canEdit}
        people={people}
        value={shown.fallback_approver_id}
        onChange={(fallback_approver_id) => save.mutate({ ...shown, fallback_approver_id })}
      />
      <TextLink size="sm" to="/ops/finance/approvals">
        {t('nav:financeApprovals', 'Finance Approvals')}
      </TextLink>
    </FormSection>
  )
}
