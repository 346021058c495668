import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { createVaultCollection } from '~/modules/legal/vault/items/itemChanges'
import type { VaultCollection } from '~/modules/legal/vault/vaultCollections'

const another = 'new'

/** Which collection something goes to: one that is there, or a new one. Whoever has none yet names their first. */
export function useCollectionChoice(collections: VaultCollection[], chosen?: string) {
  const { t } = useTranslation('passwords')
  const open = collections.filter(({ wrapped_key }) => wrapped_key)
  const [id, setId] = useState(chosen ?? open[0]?.id ?? another)
  const [name, setName] = useState(open.length === 0 ? t('collection.first', 'My passwords') : '')
  const [newId] = useState(() => crypto.randomUUID())
  const isNew = id === another
  return {
    isNamed: !isNew || name.trim() !== '',
    /** Makes it where there is none yet, and answers its id. */
    take: async () => {
      if (isNew) await createVaultCollection(newId, name)
      return isNew ? newId : id
    },
    fields: { open, id, setId, name, setName },
  }
}

type Props = ReturnType<typeof useCollectionChoice>['fields'] & { isTried: boolean }

export function CollectionChoice({ open, id, setId, name, setName, isTried }: Props) {
  const { t } = useTranslation('passwords')
  return (
    <>
      {open.length > 0 && (
        <Select
          label={t('collection.one', 'Collection')}
          options={[
            ...open.map((collection) => ({ value: collection.id, label: collection.name })),
            { value: another, label: t('collection.new', 'New collection') },
          ]}
          value={id}
          onChange={setId}
        />
      )}
      {id === another && (
        <TextField
          label={t('collection.name', 'Name of the collection')}
          value={name}
          onChange={setName}
          autoComplete="off"
          problem={isTried && !name.trim() ? t('nameMissing', 'Give it a name') : undefined}
        />
      )}
    </>
  )
}
