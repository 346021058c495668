import { useMutation, useQueryClient } from '@tanstack/react-query'
import { archiveProjects, invalidateProjectQueries, projectLists } from '~/modules/create/services/projectChanges'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ownChange } from '~/shared/live/ownChanges'
import { useRemoval } from '~/shared/records/useRemoval'
import { showToast } from '~/shared/ui/showToast'
import { tellSkipped } from './tellSkipped'

/** Putting projects away without deleting them, and back among the others. */
export function useArchiving() {
  const { t } = useTranslation('projects')
  const queryClient = useQueryClient()
  const refresh = () => invalidateProjectQueries(queryClient)
  const undo = useMutation({
    mutationFn: (ids: string[]) => ownChange(archiveProjects(ids, 'unarchive')),
    onSuccess: refresh,
    meta: { failureTitle: t('failedToUndoArchive', 'Failed to undo archive') },
  })
  const archive = useRemoval({
    lists: projectLists,
    remove: (ids) => ownChange(archiveProjects(ids, 'archive')),
    onRemoved: (gone, asked) => {
      tellSkipped(asked, gone)
      showToast({
        title: t('projectsArchivedCount', {
          defaultValue_one: '{{count}} project archived',
          defaultValue_other: '{{count}} projects archived',
          count: gone.length,
        }),
        action: { label: t('common:undo', 'Undo'), onClick: () => undo.mutate(gone.map(({ id }) => id)) },
      })
    },
    refresh,
    failureTitle: t('notArchived', 'Nothing was archived'),
  })
  const unarchive = useRemoval({
    lists: projectLists,
    remove: (ids) => ownChange(archiveProjects(ids, 'unarchive')),
    onRemoved: ({ length }) =>
      showToast({
        title: t('unarchived', {
          defaultValue_one: '{{count}} project is back among the others',
          defaultValue_other: '{{count}} projects are back among the others',
          count: length,
        }),
      }),
    refresh,
    failureTitle: t('notUnarchived', 'Nothing was brought back from the archive'),
  })
  return { archive, unarchive }
}
