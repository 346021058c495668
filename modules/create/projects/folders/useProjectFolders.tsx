import { useQuery } from '@tanstack/react-query'
import { Suspense, useState } from 'react'
import { folderPath } from '~/modules/files/services/folders'
import { foldersQuery } from '~/modules/files/services/foldersData'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useFolderRights } from '~/packages/core/people/useFolderRights'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ListState } from '~/shared/records/recordList'
import { showsOneFolder } from '~/modules/create/projects/projects'
import { ProjectFolders } from './ProjectFolders'
import type { FolderQuestion } from './FolderQuestions'
import { useProjectPlaces } from './useProjectPlaces'

const FolderQuestions = lazyPart(() => import('./FolderQuestions').then((file) => file.FolderQuestions))

/** The folders of the list of projects: the open one with the way there, and those in it. */
export function useProjectFolders(state: ListState, canEdit: boolean) {
  const { data: folders = [], isSuccess, isPending, isPaused } = useQuery(foldersQuery(useWorkspaceId()))
  const isOne = showsOneFolder(state)
  const places = useProjectPlaces(isOne)
  const [question, setQuestion] = useState<FolderQuestion>()
  const rightsIn = useFolderRights()
  const asked = isOne ? (state.filters.folder?.[0] ?? null) : null
  const path = folderPath(folders, asked ?? undefined)
  const addressOf = (id: string | null) => {
    const params = new URLSearchParams({ view: state.view })
    if (id) params.set('folder', id)
    return `?${params}`
  }
  const subfolders = isOne ? folders.filter((folder) => folder.parent_id === asked && !folder.is_personal) : []
  return {
    path,
    addressOf,
    /** The projects wait for these, or they would move down under the pointer. */
    isPending: isOne && isPending && !isPaused,
    /** The address leads to a folder that was deleted, or is for others. */
    isMissing: isSuccess && asked !== null && path.length === 0,
    /** Whoever only reads in a folder of their group adds nothing there. */
    canAdd: rightsIn(asked)?.canEdit !== false,
    hasFolders: subfolders.length > 0,
    ask: setQuestion,
    tiles: (
      <ProjectFolders
        folders={subfolders}
        addressOf={addressOf}
        places={canEdit ? places : undefined}
        onAsk={setQuestion}
      />
    ),
    dialog: question && (
      <Suspense>
        <FolderQuestions question={question} parentId={asked} places={places} onClose={() => setQuestion(undefined)} />
      </Suspense>
    ),
  }
}
