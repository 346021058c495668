import { holdsWords } from '~/shared/ui/optionSearch'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { FolderPlus, Lock } from 'lucide-react'
import { useState } from 'react'
import { invalidateProjectQueries, placeProjects } from '~/modules/create/services/projectChanges'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { createFolder, folderQueries, foldersQuery } from '~/modules/files/services/foldersData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { FolderChoice } from '~/shared/ui/FolderChoice'
import { SearchField } from '~/shared/ui/SearchField'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'

/** Puts the open document into a folder where colleagues find it, also a new one, or back among the person's own. */
export function WorkspaceFolderPicker({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const queryClient = useQueryClient()
  const { project, session, folder } = useDocumentEditor()
  const { workspace_id: workspaceId } = project
  const { data: all = [] } = useQuery(foldersQuery(workspaceId))
  const folders = all.filter((one) => !one.is_personal)
  const place = folder.get()
  const [chosen, setChosen] = useState<string | null>(place)
  const [search, setSearch] = useState('')
  const [newName, setNewName] = useState<string>()
  const q = search.trim().toLowerCase()
  const name = newName?.trim()
  const upper = folders.find(({ id }) => id === chosen)
  const save = useMutation({
    mutationFn: async () => {
      let target = chosen
      if (name) {
        target = (await createFolder({ workspaceId, name, parentId: chosen })).id
        // Tried again, the document goes into the same one.
        setChosen(target)
        setNewName(undefined)
      }
      if ((await session.saveDocument('manual')) === false)
        throw new Error(t('export.unsaved', 'The latest changes could not be saved'))
      const { skipped } = await placeProjects([{ id: project.id, folder_id: target }])
      if (skipped.length > 0) throw new Error(t('place.notYours', 'Only people who own the document can move it.'))
      return { target, kept: all.find(({ id }) => id === target)?.name ?? name }
    },
    onSuccess: ({ target, kept }) => {
      folder.set(target)
      invalidateProjectQueries(queryClient)
      for (const key of [...folderQueries, 'assets', 'files']) void queryClient.invalidateQueries({ queryKey: [key] })
      showToast({
        title: target
          ? t('place.savedInFolder', 'Saved in “{{name}}”. Colleagues find it there', { name: kept })
          : t('place.savedPersonal', 'Back in My files. Only you see it now'),
      })
      onClose()
    },
    meta: { failureTitle: t('place.failed', 'The document could not be moved') },
  })
  return (
    <Dialog
      size="sm"
      title={t('place.title', 'Save in a folder')}
      text={t('place.text', 'Colleagues find it in the folder, and among the files. In My files only you see it.')}
      onClose={onClose}
      action={{
        label: t('common:saveAlone', 'Save'),
        loading: save.isPending,
        disabled: !name && chosen === place,
        onClick: () => save.mutate(),
      }}
    >
      <SearchField label={t('files:searchFolders', 'Search folders')} value={search} onChange={setSearch} />
      <div className="mt-3">
        <FolderChoice
          folders={q ? withParents(folders, q) : folders}
          top={q ? undefined : { name: t('place.myFiles', 'My files (only you)'), icon: Lock }}
          chosen={chosen}
          onChoose={setChosen}
        />
      </div>
      <div className="mt-3 border-t pt-3">
        {newName === undefined ? (
          <Button size="sm" variant="ghost" icon={FolderPlus} onClick={() => setNewName('')}>
            {t('place.newFolder', 'New folder')}
          </Button>
        ) : (
          <TextField
            label={t('place.newFolderName', 'Name of the new folder')}
            help={upper && t('place.newFolderIn', 'In “{{name}}”', { name: upper.name })}
            value={newName}
            onChange={setNewName}
            autoFocus
          />
        )}
      </div>
    </Dialog>
  )
}

type Folder = { id: string; name: string; parent_id: string | null }

/** Folders whose name is looked for, with those in which they lie. */
export function withParents<One extends Folder>(folders: One[], wanted: string): One[] {
  const byId = new Map(folders.map((folder) => [folder.id, folder]))
  const kept = new Set<string>()
  for (const folder of folders) {
    if (!holdsWords(folder.name, wanted)) continue
    for (let one: One | undefined = folder; one && !kept.has(one.id); one = byId.get(one.parent_id ?? ''))
      kept.add(one.id)
  }
  return folders.filter(({ id }) => kept.has(id))
}
