import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { publishStatusKey, usePublishStatus } from '~/modules/create/services/projects/usePublishStatus'
import { callFunction } from '~/packages/db/callFunction'
import { usePart } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'

/** Whether others have the open template as it is now, and the way to give it to them. */
export function TemplateState() {
  const { t } = useTranslation('templates')
  const { design, designId, saveDocument } = useCanvasEditor()
  const queryClient = useQueryClient()
  const { isPublished, hasUnpublishedChanges, isLoading } = usePublishStatus(designId, 'design')
  const isDirty = usePart(design.persistence.state, (now) => now.isDirty)
  const publish = useMutation({
    mutationFn: async () => {
      if ((await saveDocument('manual')) === false)
        throw new Error(t('editor:export.unsaved', 'The latest changes could not be saved'))
      await callFunction('save-template', { id: designId, publish: true })
    },
    onSuccess: () => {
      void queryClient.invalidateQueries({ queryKey: [publishStatusKey, designId] })
      void queryClient.invalidateQueries({ queryKey: ['templates'] })
      showToast({ title: t('published', 'Everyone in the workspace can use the template now') })
    },
    meta: { failureTitle: t('notPublished', 'The template could not be published') },
  })
  if (isLoading) return null
  const isBehind = isPublished && (hasUnpublishedChanges || isDirty)
  return (
    <>
      <span className="max-md:hidden">
        {isBehind ? (
          <StatusBadge status="pending" label={t('unpublishedChanges', 'Unpublished changes')} />
        ) : isPublished ? (
          <StatusBadge status="active" label={t('isPublished', 'Published')} />
        ) : (
          <StatusBadge status="draft" label={t('draft', 'Draft')} />
        )}
      </span>
      {(!isPublished || isBehind) && (
        <Button loading={publish.isPending} onClick={() => publish.mutate()}>
          {t('publish', 'Publish')}
        </Button>
      )}
    </>
  )
}
