import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { fetchTemplateContent } from '~/shared/drawing/templates/templateContent'
import { showToast } from '~/shared/ui/showToast'
import { TemplateChoiceDialog } from './TemplateChoiceDialog'

type Props = { editor: CanvasEditor; onClose: () => void }

/** Chooses another template for the open design, which keeps what people have put into it. */
export function ChangeTemplateDialog({ editor, onClose }: Props) {
  const { t } = useTranslation('templates')
  const swap = useMutation({
    mutationFn: async ({ id, language }: { id: string; language: string }) => {
      const { source_template_id: former, source_template_language: spoken } = editor.design.metadata.get()
      const [template, began] = await Promise.all([
        fetchTemplateContent(id, { language }),
        // It may be gone by now. Then all that lies on the pages counts as the person's own.
        former ? fetchTemplateContent(former, { language: spoken }).catch(() => undefined) : undefined,
      ])
      if (!template?.pages.length) throw new Error(t('unreadable', 'This template cannot be read'))
      editor.swapTemplate(template, began?.pages)
    },
    onSuccess: () => {
      showToast({
        title: t('changed', 'The design has another template'),
        action: { label: t('common:undo', 'Undo'), onClick: editor.design.undo },
      })
      onClose()
    },
    meta: { failureTitle: t('notChanged', 'The template could not be changed') },
  })
  return (
    <TemplateChoiceDialog
      title={t('change', 'Change template')}
      text={t('changeText', 'Your texts, your images and what you have added move over.')}
      act={t('use', 'Use template')}
      isBusy={swap.isPending}
      onUse={({ id }, language) => swap.mutate({ id, language })}
      onClose={onClose}
    />
  )
}
