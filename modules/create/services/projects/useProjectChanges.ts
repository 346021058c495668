import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { useOpenProjectByType } from '~/modules/create/services/openProjectByType'
import {
  copyProject,
  invalidateProjectQueries,
  moveProjects,
  renameProject,
} from '~/modules/create/services/projectChanges'
import { ownChange } from '~/shared/live/ownChanges'
import { useRemoval } from '~/shared/records/useRemoval'
import { showToast } from '~/shared/ui/showToast'
import type { ListedProject } from './listedProject'

/** What can be done with a project without opening it. */
export function useProjectChanges() {
  const { t } = useTranslation('projects')
  const queryClient = useQueryClient()
  const openProjectByType = useOpenProjectByType()
  const refresh = () => invalidateProjectQueries(queryClient)

  const rename = useMutation({
    mutationFn: ({ id, name }: { id: string; name: string }) => ownChange(renameProject(id, name)),
    onSuccess: refresh,
    meta: { failureTitle: t('notRenamed', 'The project could not be renamed') },
  })

  const copy = useMutation({
    mutationFn: ({ id, name }: Pick<ListedProject, 'id' | 'name' | 'kind'>) => {
      showToast({ kind: 'info', title: t('duplicate.inProgress', 'Making a copy…') })
      const copied = { id: crypto.randomUUID(), copy_of: id, name: t('copyName', '{{name}}, copy', { name }) }
      return ownChange(copyProject(copied))
    },
    onSuccess: ({ id }, { kind }) => {
      refresh()
      showToast({
        title: t('duplicate.success', 'Copy created'),
        action: { label: t('open', 'Open'), onClick: () => openProjectByType(id, kind) },
      })
    },
    meta: { failureTitle: t('duplicate.error', "Couldn't create a copy") },
  })

  const restore = useMutation({
    mutationFn: (ids: string[]) => ownChange(moveProjects(ids, 'restore')),
    onSuccess: refresh,
    meta: { failureTitle: t('notRestored', 'The project could not be brought back') },
  })

  const remove = useRemoval({
    lists: ['projects-paginated', 'projects'],
    remove: (ids) => ownChange(moveProjects(ids, 'delete')),
    onRemoved: (gone) =>
      showToast({
        title: t('binned', {
          defaultValue_one: 'Project moved to the bin',
          defaultValue_other: '{{count}} projects moved to the bin',
          count: gone.length,
        }),
        action: { label: t('common:undo', 'Undo'), onClick: () => restore.mutate(gone.map(({ id }) => id)) },
      }),
    refresh,
    failureTitle: t('notBinned', 'Nothing was moved to the bin'),
  })

  return { rename, copy, restore, remove }
}
