import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { recordWorkspaceActivity } from '~/packages/core/activity/recordWorkspaceActivity'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { TemplateSet } from '~/shared/documents/templateSets'
import { useTemplateChanges } from '~/shared/documents/useTemplateChanges'
import { showToast } from '~/shared/ui/showToast'
import { addTemplateSet } from './templatesHubData'

/** Adds the templates of a whole style to those of the workspace. */
export function useAddedSet() {
  const { t } = useTranslation('proposals')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const { refresh } = useTemplateChanges()
  return useMutation({
    mutationFn: ({ set, taken }: { set: TemplateSet; taken: string[] }) => addTemplateSet(workspaceId, set, taken),
    onSuccess: (count, { set }) => {
      if (count === 0) {
        return showToast({ kind: 'info', title: t('setAlreadyAdded', 'This set is already in your Templates') })
      }
      const entity = { category: 'content', entityType: 'template', entityName: `${set.name} set` }
      const details = { surface: 'platform_templates', template_set: set.id, count, action_kind: 'add_set' }
      void recordWorkspaceActivity({ workspaceId, userId, ...entity, action: 'created', details })
      showToast({
        title: t('setAdded', 'Added {{count}} {{name}} templates — edit or use them here', {
          count,
          name: t(set.title.key, set.title.english),
        }),
      })
    },
    onSettled: refresh,
    meta: { failureTitle: t('setAddFailed', 'Failed to add the set to your templates') },
  })
}
