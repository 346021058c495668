import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { recordWorkspaceActivity } from '~/packages/core/activity/recordWorkspaceActivity'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import type { TemplateSet } from '~/shared/documents/templateSets'
import type { ListedTemplate } from '~/shared/documents/templatesData'
import { showToast } from '~/shared/ui/showToast'
import {
  addTemplateSet,
  createTemplate,
  deleteTemplate,
  setTemplateStatus,
  wholeTemplateQuery,
} from './templatesHubData'

/** What one does with the templates of the workspace. */
export function useTemplateHub() {
  const { t } = useTranslation('proposals')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const refresh = () =>
    Promise.all(
      ['proposal-templates', 'proposal-template'].map((name) => queryClient.invalidateQueries({ queryKey: [name] })),
    )

  const duplicate = useMutation({
    mutationFn: async ({ id }: ListedTemplate) => {
      const template = await queryClient.fetchQuery({ ...wholeTemplateQuery(workspaceId, id), staleTime: 0 })
      if (!template) throw new Error(t('templateGone', 'This template is gone'))
      const { name, description, html_content, category, template_type, document_type, template_set_id } = template
      const json_content: Json = { ...jsonObject(template.json_content), status: 'draft' }
      const same = {
        description,
        html_content,
        category,
        template_type: template_type ?? document_type,
        template_set_id,
      }
      return createTemplate(workspaceId, crypto.randomUUID(), { ...same, name: `${name} (Copy)`, json_content })
    },
    onSuccess: () => showToast({ title: t('templateDuplicated', 'Template duplicated') }),
    onSettled: refresh,
    meta: { failureTitle: t('duplicateFailed', 'Failed to duplicate template') },
  })
  const toggle = useMutation({
    mutationFn: async ({ id, status }: ListedTemplate) => {
      const next = status === 'published' ? 'draft' : 'published'
      await setTemplateStatus(id, next)
      return next
    },
    onSuccess: (next) =>
      showToast({
        title:
          next === 'published' ? t('templatePublished', 'Template published') : t('movedToDraft', 'Moved to draft'),
      }),
    onSettled: refresh,
    meta: { failureTitle: t('templateNotUpdated', 'Failed to update template') },
  })
  const addSet = useMutation({
    mutationFn: ({ set, taken }: { set: TemplateSet; taken: string[] }) => addTemplateSet(workspaceId, set, taken),
    onSuccess: (count, { set }) => {
      if (count === 0) {
        return showToast({ kind: 'info', title: t('setAlreadyAdded', 'This set is already in your Templates') })
      }
      const entity = { category: 'content', entityType: 'template', entityName: `${set.name} set` }
      const details = { surface: 'platform_templates', template_set: set.id, count, action_kind: 'add_set' }
      void recordWorkspaceActivity({ workspaceId, userId, ...entity, action: 'created', details })
      showToast({
        title: t('setAdded', 'Added {{count}} {{name}} templates — edit or use them here', { count, name: set.name }),
      })
    },
    onSettled: refresh,
    meta: { failureTitle: t('setAddFailed', 'Failed to add the set to your templates') },
  })
  const remove = useMutation({
    mutationFn: ({ id }: ListedTemplate) => deleteTemplate(id),
    onSettled: refresh,
    meta: { failureTitle: t('templateNotDeleted', 'The template could not be deleted') },
  })
  return { duplicate, toggle, addSet, remove, refresh }
}
