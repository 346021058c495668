import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changeRow } from '~/shared/records/changeRow'
import { changesOf } from '~/shared/records/changesOf'
import { useCaller } from '~/shared/records/useCaller'
import { showToast } from '~/shared/ui/showToast'
import { keepCampaign, type Campaign } from '~/modules/marketing/campaigns/campaignsData'
import { fieldsOf, isEmpty, type Composed } from './composed'

/**
 * Stores what is in the composer as a draft. Answers whether it stands. Of one that was there `before` only what was changed is
 * written: all else stays as a colleague may have left it meanwhile.
 */
export function useKeepDraft(id: string, before?: Campaign & { mail: Composed }) {
  const { t, i18n } = useTranslation('marketing')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const caller = useCaller()
  const keep = useMutation({
    mutationFn: async (mail: Composed) => {
      const { workspaceId } = caller()
      const subject = mail.subject.trim()
      const date = new Date().toLocaleDateString(i18n.language)
      const untitled = t('marketingBulk.untitledDraft', 'Untitled Draft — {{date}}', { date })
      // A name of its own stays when the subject changes. That of a copy is none.
      const given = before?.subject ?? ''
      const isNamed = given && ![given, t('copyOf', '{{name}} (copy)', { name: given })].includes(before?.name ?? '')
      const name = before && (isNamed || subject === given) ? before.name : subject || untitled
      const fields = { ...fieldsOf(mail), name }
      if (!before) return keepCampaign({ ...fields, id, workspace_id: workspaceId })
      const changes = changesOf(fields, { ...fieldsOf(before.mail), name: before.name }, before)
      return changeRow('hub_email_campaigns', id, changes)
    },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['email-campaigns'] }),
    meta: { failureTitle: t('marketingBulk.draftSaveFailed', 'Failed to save draft') },
  })
  return {
    isSaving: keep.isPending,
    save: async (mail: Composed): Promise<boolean> => {
      if (isEmpty(mail)) {
        showToast({
          kind: 'info',
          title: t('marketingBulk.draftNeedsContent', 'Add a subject or message before saving a draft'),
        })
        return false
      }
      return keep.mutateAsync(mail).then(
        () => true,
        () => false,
      )
    },
    tellSaved: () =>
      showToast({
        title: t('marketingBulk.draftSaved', 'Saved as draft'),
        text: t('marketingBulk.draftSavedDesc', 'Find it under Email Campaigns.'),
        action: {
          label: t('marketingBulk.viewDrafts', 'View'),
          onClick: () => void navigate('/marketing?tab=campaigns'),
        },
      }),
  }
}
