/*
 * Gives each template a menu to start a campaign from it, duplicate it or delete it. The hook sets
 * up two mutations and a removal function once, and returns a function that builds the entries for
 * one template, so a table can call it for every row. Copying and deleting refresh the template
 * queries; starting a campaign refreshes the campaigns instead and opens the new one for editing.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Copy, Megaphone, Trash2 } from 'lucide-react'
import { useNavigate } from 'react-router'
import { campaignAddress } from '~/modules/marketing/campaigns/campaigns'
import { keepCampaign } from '~/modules/marketing/campaigns/campaignsData'
import { keepTemplate, templatesKey } from '~/modules/growth/services/mailTemplates'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { reasonOf } from '~/shared/notices/reasonOf'
import { deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { showToast } from '~/shared/ui/showToast'
import { copyOfTemplate, type MailTemplate } from './templatesData'

/** What can be done with a template, as a menu. */
export function useTemplateActions() {
  const { t } = useTranslation('mailTemplates')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  // Query keys match by their beginning, so this one entry covers lists, single templates and
  // folder queries alike.
  const refresh = () => queryClient.invalidateQueries({ queryKey: [templatesKey] })
  const copy = useMutation({
    // The id is made inside the mutation, so duplicating the same template twice sends two
    // different ids.
    mutationFn: (template: MailTemplate) => keepTemplate(copyOfTemplate(template, crypto.randomUUID())),
    onSuccess: () => {
      showToast({ title: t('toasts.templateDuplicated', 'Template duplicated') })
      // Returning the promise keeps the mutation pending until the refresh has finished.
      return refresh()
    },
    meta: { failureTitle: t('toasts.failedToDuplicateTemplate', 'Failed to duplicate template') },
  })
  const begin = useMutation({
    mutationFn: async ({ workspace_id, name, subject_template, body_template_html }: MailTemplate) => {
      // Made here rather than read from an answer, so the same id can be stored and then handed to
      // onSuccess for the address.
      const id = crypto.randomUUID()
      await keepCampaign({
        id,
        workspace_id,
        name,
        subject: subject_template,
        html_content: body_template_html,
        json_content: {},
        audience: 'people',
      })
      return id
    },
    // Neither step is awaited: the editor opens without waiting for the campaign lists to load
    // again.
    onSuccess: (id) => {
      void queryClient.invalidateQueries({ queryKey: ['email-campaigns'] })
      void navigate(`${campaignAddress(id)}/edit`)
    },
    meta: { failureTitle: t('notBegun', 'The campaign could not be created') },
  })
  // Not a mutation, so it catches its own errors and shows the reason in a toast.
  const remove = async (template: MailTemplate, after?: () => void) => {
    const isSure = await askToConfirm({
      title: t('marketing:deleteTitle', 'Delete {{name}}?', { name: template.name }),
      text: t('deleteText', 'Emails that were written with it stay.'),
      action: t('common:delete', 'Delete'),
    })
    if (!isSure) return
    try {
      await deleteRow('hub_email_templates', template.id)
      // Runs after the row is deleted and before the refresh, so a caller can leave a page that
      // shows the template before its query runs again.
      after?.()
      void refresh()
    } catch (error) {
      const text = reasonOf(error)
      showToast({ kind: 'error', title: t('notDeleted', 'The template could not be deleted'), text })
    }
  }
  // A caller that shows just this template can pass afterRemoval; the table leaves it out.
  return (template: MailTemplate, afterRemoval?: () => void): MenuEntry[] => [
    { label: t('writeCampaign', 'Write a campaign with it'), icon: Megaphone, onSelect: () => begin.mutate(template) },
    { label: t('marketing:duplicate', 'Duplicate'), icon: Copy, onSelect: () => copy.mutate(template) },
    {
      label: t('common:delete', 'Delete'),
      icon: Trash2,
      danger: true,
      onSelect: () => void remove(template, afterRemoval),
    },
  ]
}
