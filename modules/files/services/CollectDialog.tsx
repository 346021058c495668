import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { VisibleTo, type Audience } from '~/shared/people/VisibleTo'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { collectionsQuery, useCollectionChanges } from './collectionsData'
import { useIsPersonal } from './foldersData'
import type { LibraryFile } from './libraryFile'

type Props = { files: LibraryFile[]; onClose: () => void; onDone: () => void }

/** Puts files into a collection, a new one or one that is there. */
export function CollectDialog({ files, onClose, onDone }: Props) {
  const { t } = useTranslation('files')
  const workspaceId = useWorkspaceId()
  const { data: collections = [] } = useQuery(collectionsQuery(workspaceId))
  const isPersonal = useIsPersonal()
  const change = useCollectionChanges(workspaceId)
  const [chosen, setChosen] = useState<string | null>(null)
  /** A name that is not there yet. */
  const [newName, setNewName] = useState<string>()
  const [audience, setAudience] = useState<Audience>({ who: 'me', groupIds: [] })
  const [problem, setProblem] = useState<string>()
  const eligible = files.filter((file) => !isPersonal(file))
  const leftOut = files.length - eligible.length

  const add = () => {
    if (!chosen) return setProblem(t('collectionMissing', 'Choose a collection, or type a new name'))
    if (newName && audience.who === 'groups' && audience.groupIds.length === 0)
      return setProblem(t('groupMissing', 'Choose at least one group'))
    const assetIds = eligible.map(({ id }) => id)
    change.mutate(
      newName
        ? { operation: 'create', id: chosen, name: newName, audience, assetIds }
        : { operation: 'add_items', id: chosen, assetIds },
      {
        onSuccess: () => {
          showToast({
            title: t('collected', {
              defaultValue_one: '{{count}} file added to the collection',
              defaultValue_other: '{{count}} files added to the collection',
              count: eligible.length,
            }),
          })
          onDone()
          onClose()
        },
      },
    )
  }
  const options = collections.map(({ id, name }) => ({ value: id, label: name }))
  return (
    <Dialog
      size="sm"
      title={t('addToCollection', 'Add to collection')}
      onClose={onClose}
      action={{ label: t('add', 'Add'), loading: change.isPending, disabled: eligible.length === 0, onClick: add }}
    >
      <div className="grid gap-4">
        {leftOut > 0 && (
          <p className="rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
            {t('personalStays', 'Personal files cannot be added to workspace collections')}
          </p>
        )}
        <Combobox
          label={t('collection', 'Collection')}
          problem={newName ? undefined : problem}
          options={newName && chosen ? [...options, { value: chosen, label: newName }] : options}
          value={chosen}
          onChange={(id) => {
            setChosen(id)
            setProblem(undefined)
            if (id !== chosen) setNewName(undefined)
          }}
          onCreate={(name) => {
            setChosen(crypto.randomUUID())
            setNewName(name)
            setProblem(undefined)
          }}
        />
        {newName && <VisibleTo hasMe value={audience} onChange={setAudience} problem={problem} />}
      </div>
    </Dialog>
  )
}
