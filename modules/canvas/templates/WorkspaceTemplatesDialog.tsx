import { useMutation } from '@tanstack/react-query'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { countTemplateUse } from '~/shared/drawing/templates/countTemplateUse'
import { fetchTemplateContent } from '~/shared/drawing/templates/templateContent'
import { showToast } from '~/shared/ui/showToast'
import { TemplateChoiceDialog } from './TemplateChoiceDialog'

/** Adds the pages of a template to the open design. */
export function WorkspaceTemplatesDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('templates')
  const { handleAddTemplatePages, effectiveWorkspaceId: workspaceId } = useCanvasEditor()
  const insert = useMutation({
    mutationFn: async ({ id, isOwn, language }: CanvasTemplate & { language: string }) => {
      const content = await fetchTemplateContent(id, { language })
      if (!content) return t('i18n.templateNotFound', 'Template not found')
      if (content.pages.length === 0) {
        return isOwn
          ? t('i18n.templateHasNoParsedData', 'Template has no parsed data')
          : t('i18n.couldNotLoadTemplateContent', 'Could not load template content')
      }
      await handleAddTemplatePages(content.pages, content.name)
      countTemplateUse(id, workspaceId)
      showToast({
        title: t('i18n.insertedPagesFromTemplate', 'Inserted {{count}} page(s) from template', {
          count: content.pages.length,
        }),
      })
      onClose()
      return undefined
    },
    onSuccess: (problem) => problem && showToast({ kind: 'error', title: problem }),
    onError: (error) => {
      console.error('Insert template error:', error)
      showToast({ kind: 'error', title: t('i18n.failedToInsertTemplate', 'Failed to insert template') })
    },
    meta: { tellsFailure: true },
  })
  return (
    <TemplateChoiceDialog
      byUse
      title={t('addFrom', 'Add from template')}
      text={t('addFromText', 'Its pages come after the open one. What colleagues use most comes first.')}
      act={t('addPages', 'Add pages')}
      isBusy={insert.isPending}
      onUse={(template, language) => !insert.isPending && insert.mutate({ ...template, language })}
      onClose={onClose}
    />
  )
}
