import { copyName } from '~/shared/records/copyNames'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { showToast } from '~/shared/ui/showToast'
import { documentTypes, type DocumentType } from './documentTypes'
import {
  createTemplate,
  deleteTemplate,
  makeTemplateDefault,
  setTemplateStatus,
  wholeTemplateQuery,
} from './templateChanges'
import type { ListedTemplate } from './templatesData'

/** What one does with the templates of the workspace, wherever they are shown. */
export function useTemplateChanges() {
  const { t } = useTranslation('papers')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const refresh = () =>
    Promise.all(
      ['proposal-templates', 'proposal-template', 'paper-templates', 'workspaces'].map((name) =>
        queryClient.invalidateQueries({ queryKey: [name] }),
      ),
    )

  const duplicate = useMutation({
    mutationFn: async ({ id }: ListedTemplate) => {
      const template = await queryClient.fetchQuery({ ...wholeTemplateQuery(workspaceId, id), staleTime: 0 })
      if (!template) throw new Error(t('gone', 'This template is gone'))
      const { name, description, html_content, category, template_type, document_type, template_set_id } = template
      const json_content: Json = { ...jsonObject(template.json_content), status: 'draft' }
      const same = {
        description,
        html_content,
        category,
        template_type: template_type ?? document_type,
        template_set_id,
      }
      return createTemplate(workspaceId, crypto.randomUUID(), { ...same, name: copyName(name), json_content })
    },
    onSuccess: () => showToast({ title: t('duplicated', 'Template duplicated') }),
    onSettled: refresh,
    meta: { failureTitle: t('notDuplicated', 'Failed to duplicate template') },
  })
  const toggle = useMutation({
    mutationFn: async ({ id, status }: ListedTemplate) => {
      const next = status === 'draft' ? 'published' : 'draft'
      await setTemplateStatus(id, next)
      return next
    },
    onSuccess: (next) =>
      showToast({
        title: next === 'published' ? t('published', 'Template published') : t('movedToDraft', 'Moved to draft'),
      }),
    onSettled: refresh,
    meta: { failureTitle: t('notUpdated', 'Failed to update template') },
  })
  const makeDefault = useMutation({
    mutationFn: ({ id, type }: { id: string; type: DocumentType }) => makeTemplateDefault(workspaceId, id, type),
    onSuccess: (_, { type }) => {
      const { label } = documentTypes[type]
      showToast({ title: t('isDefault', 'Now the default: {{type}}', { type: t(label.key, label.english) }) })
    },
    onSettled: refresh,
    meta: { failureTitle: t('notDefault', 'The default could not be changed') },
  })
  const remove = useMutation({
    mutationFn: ({ id }: ListedTemplate) => deleteTemplate(id),
    onSettled: refresh,
    meta: { failureTitle: t('notDeleted', 'The template could not be deleted') },
  })
  return { duplicate, toggle, makeDefault, remove, refresh }
}
