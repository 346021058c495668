import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ProjectKind } from '~/shared/editor/projects/projectKinds'
import type { Saving } from '~/shared/editor/frame/SavedState'
import { callFunction } from '~/packages/db/callFunction'
import { usePart } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { publishStatusKey, usePublishStatus } from './usePublishStatus'

type Props = {
  id: string
  kind: ProjectKind
  saving: Saving
  /** Others see the template by the picture that it has when it is published. */
  keepPicture: () => Promise<void>
}

/** Whether others have the open template as it is now, and the way to give it to them. */
export function TemplateStatus({ id, kind, saving, keepPicture }: Props) {
  const { t } = useTranslation('templates')
  const queryClient = useQueryClient()
  const { isPublished, hasUnpublishedChanges, isLoading } = usePublishStatus(id, kind)
  const isDirty = usePart(saving.persistence.state, (now) => now.isDirty)
  const publish = useMutation({
    mutationFn: async () => {
      if ((await saving.saveDocument('manual')) === false)
        throw new Error(t('editor:export.unsaved', 'The latest changes could not be saved'))
      // Without a new one it is published with the former one.
      await keepPicture().catch((error: unknown) => console.warn('[template] no new picture:', error))
      await callFunction('save-template', { id, publish: true })
    },
    onSuccess: () => {
      void queryClient.invalidateQueries({ queryKey: [publishStatusKey, id] })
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
