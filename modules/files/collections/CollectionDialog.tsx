import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { audienceOf, useCollectionChanges, type AssetCollection } from '~/modules/files/services/collectionsData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { VisibleTo, type Audience } from '~/shared/people/VisibleTo'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'

/** Name and audience of a collection, new or known. */
export function CollectionDialog({ collection, onClose }: { collection?: AssetCollection; onClose: () => void }) {
  const { t } = useTranslation('files')
  const change = useCollectionChanges(useWorkspaceId())
  const [name, setName] = useState(collection?.name ?? '')
  const [audience, setAudience] = useState<Audience>(collection ? audienceOf(collection) : { who: 'me', groupIds: [] })
  const [isTried, setTried] = useState(false)
  const hasNoGroup = audience.who === 'groups' && audience.groupIds.length === 0
  const save = () => {
    setTried(true)
    if (!name.trim() || hasNoGroup) return
    const values = { name: name.trim(), audience }
    change.mutate(
      collection
        ? { operation: 'update', id: collection.id, ...values }
        : { operation: 'create', id: crypto.randomUUID(), ...values },
      {
        onSuccess: () => {
          if (collection) {
            showToast({ title: t('i18n.collectionVisibilityUpdated', 'Collection visibility updated') })
          }
          onClose()
        },
      },
    )
  }
  return (
    <Dialog
      size="sm"
      title={collection ? t('editCollection', 'Edit collection') : t('newCollection', 'New Collection')}
      onClose={onClose}
      action={{
        label: collection ? t('save', 'Save') : t('createCollection', 'Create collection'),
        loading: change.isPending,
        onClick: save,
      }}
    >
      <div className="grid gap-4">
        <TextField
          label={t('name', 'Name')}
          required
          value={name}
          onChange={setName}
          problem={isTried && !name.trim() ? t('collectionNameMissing', 'Give the collection a name') : undefined}
        />
        <VisibleTo
          hasMe
          value={audience}
          onChange={setAudience}
          problem={isTried && hasNoGroup ? t('groupMissing', 'Choose at least one group') : undefined}
        />
      </div>
    </Dialog>
  )
}
