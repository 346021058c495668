import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { lacksGroup, VisibleTo, type Audience } from '~/shared/people/VisibleTo'
import { useForm } from '~/shared/records/useForm'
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
  const form = useForm(
    {
      chosen: null as string | null,
      /** A name that is not there yet. */
      newName: '',
      audience: { who: 'me', groupIds: [] } as Audience,
    },
    (typed) => ({
      chosen: !typed.chosen && t('collectionMissing', 'Choose a collection, or type a new name'),
      audience: typed.newName && lacksGroup(typed.audience) && t('groupMissing', 'Choose at least one group'),
    }),
  )
  const { values, change: set, field, check } = form
  const { chosen, newName, audience } = values
  const eligible = files.filter((file) => !isPersonal(file))
  const leftOut = files.length - eligible.length

  const add = () => {
    if (!check() || !chosen) return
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
          {...field('chosen')}
          label={t('collection', 'Collection')}
          options={newName && chosen ? [...options, { value: chosen, label: newName }] : options}
          onChange={(id) => set({ chosen: id, newName: id === chosen ? newName : '' })}
          onCreate={(name) => set({ chosen: crypto.randomUUID(), newName: name })}
        />
        {newName && <VisibleTo {...field('audience')} hasMe />}
      </div>
    </Dialog>
  )
}
