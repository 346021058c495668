import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changeRow } from '~/shared/records/changeRow'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'
import { createVaultCollection } from '~/modules/legal/vault/items/itemChanges'
import { useVaultAct } from '~/modules/legal/vault/useVaultAct'
import type { VaultCollection } from '~/modules/legal/vault/vaultCollections'

type Props = {
  /** The one that gets another name; without it a new one is made. */
  collection?: VaultCollection
  onClose: () => void
  onCreated?: (id: string) => void
}

export function NameDialog({ collection, onClose, onCreated }: Props) {
  const { t } = useTranslation('passwords')
  const form = useForm({ name: collection?.name ?? '' }, ({ name }) => ({
    name: !name.trim() && t('nameMissing', 'Give it a name'),
  }))
  const [id] = useState(() => crypto.randomUUID())
  const { isBusy, act } = useVaultAct(t('item.failed', 'This could not be saved'))
  const save = async () => {
    if (!form.check()) return
    const name = form.values.name.trim()
    const isSaved = await act(() =>
      collection ? changeRow('vault_collections', collection.id, { name }) : createVaultCollection(id, name),
    )
    if (!isSaved) return
    onClose()
    if (!collection) onCreated?.(id)
  }
  return (
    <Dialog
      title={collection ? t('collection.rename', 'Rename collection') : t('collection.new', 'New collection')}
      size="sm"
      onClose={onClose}
      action={{
        label: collection ? t('item.save', 'Save') : t('collection.create', 'Create collection'),
        onClick: () => void save(),
        loading: isBusy,
      }}
    >
      <TextField
        {...form.field('name')}
        label={t('collection.name', 'Name of the collection')}
        help={t('fields.nameHelp', 'Names are not encrypted. Only people of the collection see them')}
      />
    </Dialog>
  )
}
