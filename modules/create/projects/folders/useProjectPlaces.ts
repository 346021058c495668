import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { invalidateProjectQueries, placeProjects, type NewPlace } from '~/modules/create/services/projectChanges'
import type { MovedProject } from '~/modules/create/services/projects/listedProject'
import { useProjectAccess } from '~/modules/create/services/projects/useProjectAccess'
import { folderPath, type LibraryFolder } from '~/modules/files/services/folders'
import { foldersQuery } from '~/modules/files/services/foldersData'
import { useFolderChanges } from '~/modules/files/services/useFileChanges'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { whileWriting } from '~/shared/live/ownChanges'
import { hideRecords } from '~/shared/records/cachedRows'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import type { Dragged } from './draggedProjects'
import { opennessOf } from './opennessOf'

/** Moving projects and folders into other folders, each with a way back. `leaves` where the list shows one folder alone. */
export function useProjectPlaces(leaves: boolean) {
  const { t } = useTranslation('projects')
  const queryClient = useQueryClient()
  const accessTo = useProjectAccess()
  const { data: folders = [] } = useQuery(foldersQuery(useWorkspaceId()))
  const { change } = useFolderChanges()
  const store = {
    mutationFn: (projects: NewPlace[]) => whileWriting(placeProjects(projects)),
    onSettled: () => invalidateProjectQueries(queryClient),
    meta: { failureTitle: t('moveFailed', "Couldn't move items") },
  }
  const undo = useMutation(store)
  const place = useMutation({
    ...store,
    onMutate: async (projects) =>
      leaves
        ? hideRecords(
            queryClient,
            ['projects-paginated'],
            projects.map(({ id }) => id),
          )
        : undefined,
    onError: (_error, _projects, putBack) => putBack?.(),
    onSuccess: ({ moved, skipped }, [first]) => {
      const count = moved.length
      const back = moved.map(({ id, came_from }) => ({ id, folder_id: came_from }))
      if (count > 0)
        showToast({
          title: first?.folder_id
            ? t('itemsMovedToFolder', {
                defaultValue_one: '{{count}} item moved to folder',
                defaultValue_other: '{{count}} items moved to folder',
                count,
              })
            : t('itemsRemovedFromFolder', 'Items removed from folder'),
          action: { label: t('common:undo', 'Undo'), onClick: () => undo.mutate(back) },
        })
      if (skipped.length > 0)
        showToast({
          kind: 'error',
          title: t('someItemsNotMoved', {
            defaultValue_one: "{{count}} item couldn't be moved",
            defaultValue_other: "{{count}} items couldn't be moved",
            count: skipped.length,
          }),
        })
    },
  })

  /** Asks first where more colleagues would see something than do now. */
  const moveProjects = async (projects: MovedProject[], target: string | null) => {
    const moving = projects.filter(({ folder_id = null }) => folder_id !== target)
    const name =
      folders.find(({ id }) => id === target)?.name ?? t('common:create.sidebar.projects.myProjects', 'My Projects')
    // Out of a folder nothing opens to more people.
    const opened = moving.filter(
      (project) =>
        target !== null &&
        accessTo(project).canPlace &&
        opennessOf(folders, { folder_id: target }) > opennessOf(folders, project),
    )
    if (opened.length > 0) {
      const isPersonal = opened.every((project) => opennessOf(folders, project) === 0)
      const [only, count] = [opened.length === 1 ? { name: opened[0]!.name } : undefined, opened.length]
      const personal = only
        ? t('opensOne', '“{{name}}” is personal. Colleagues who see this folder can open it there.', only)
        : t('opensSome', '{{count}} of these are personal. Colleagues who see this folder can open them there.', {
            count,
          })
      const more = only
        ? t('opensOneToMore', 'Only some colleagues see “{{name}}” now. There, more of them can open it.', only)
        : t('opensSomeToMore', 'Only some colleagues see {{count}} of these now. There, more of them can open them.', {
            count,
          })
      const isSure = await askToConfirm({
        title: t('opensToOthers', 'Move to “{{name}}”?', { name }),
        text: isPersonal ? personal : more,
        action: t('move', 'Move'),
        danger: false,
      })
      if (!isSure) return
    }
    if (moving.length > 0) place.mutate(moving.map(({ id }) => ({ id, folder_id: target })))
  }
  const moveFolder = ({ id, parent_id }: LibraryFolder, target: string | null) => {
    const isBelow = folderPath(folders, target ?? undefined).some((above) => above.id === id)
    if (isBelow || parent_id === target) return
    change.mutate({ changes: [{ id, parent_id: target }], title: t('files:folderMoved', 'Folder moved') })
  }
  return {
    moveProjects,
    moveFolder,
    /** What was dropped on a folder. */
    take: ({ projects, folder }: Dragged, target: string | null) =>
      folder ? moveFolder(folder, target) : void moveProjects(projects, target),
  }
}

export type ProjectPlaces = ReturnType<typeof useProjectPlaces>
