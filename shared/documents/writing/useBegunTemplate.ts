import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { documentTypes } from '~/shared/documents/documentTypes'
import { createTemplate, templateEditor } from '~/shared/documents/templateChanges'
import { useTemplateChanges } from '~/shared/documents/useTemplateChanges'
import type { TemplateBeginning } from './useTemplateDraft'

/** Makes a draft of what somebody begins with, and opens it in the visual editor. */
export function useBegunTemplate() {
  const { t } = useTranslation('papers')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const { refresh } = useTemplateChanges()
  const [id] = useState(() => crypto.randomUUID())
  return useMutation({
    mutationFn: ({ name, type, html }: TemplateBeginning) =>
      createTemplate(workspaceId, id, {
        name,
        html_content: html,
        category: documentTypes[type].category,
        template_type: type,
        json_content: { status: 'draft' },
      }),
    onSuccess: () => {
      void refresh()
      void navigate(templateEditor(id))
    },
    meta: { failureTitle: t('i18n.failedToCreateTemplate', 'Failed to create template') },
  })
}
