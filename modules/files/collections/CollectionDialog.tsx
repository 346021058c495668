import { useTranslation } from '~/packages/core/languages/useTranslation'
import { audienceOf, useCollectionChanges, type AssetCollection } from '~/modules/files/services/collectionsData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { lacksGroup, VisibleTo, type Audience } from '~/shared/people/VisibleTo'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'

const onlyMe: Audience = { who: 'me', groupIds: [] }

/** Name and audience of a collection, new or known. */
export function CollectionDialog({ collection, onClose }: { collection?: AssetCollection; onClose: () => void }) {
  const { t } = useTranslation('files')
  const change = useCollectionChanges(useWorkspaceId())
  const { values, field, check } = useForm(
    { name: collection?.name ?? '', audience: collection ? audienceOf(collection) : onlyMe },
    ({ name, audience }) => ({
      name: !name.trim() && t('collectionNameMissing', 'Give the collection a name'),
      audience: lacksGroup(audience) && t('groupMissing', 'Choose at least one group'),
    }),
  )
  const save = () => {
    if (!check()) return
    const typed = { ...values, name: values.name.trim() }
    change.mutate(
      collection
        ? { operation: 'update', id: collection.id, ...typed }
        : { operation: 'create', id: crypto.randomUUID(), ...typed },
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
        <TextField {...field('name')} label={t('name', 'Name')} required />
        <VisibleTo {...field('audience')} hasMe />
      </div>
    </Dialog>
  )
}
