import { Wand } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { filledPayload } from '~/packages/core/vault/itemSecrets'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { PasswordField } from '~/shared/ui/PasswordField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useLogVaultEvent } from '~/modules/legal/vault/activity/useVaultAuditLog'
import { CollectionChoice, useCollectionChoice } from '~/modules/legal/vault/collections/CollectionChoice'
import { hostOf } from '~/modules/legal/vault/hostOf'
import { PasswordStrengthBar } from '~/modules/legal/vault/parts/PasswordStrengthBar'
import { generatePassword } from '~/modules/legal/vault/tools/generatePassword'
import { parseOneTimeCodeKey } from '~/modules/legal/vault/tools/oneTimeCodeKey'
import { useVaultAct } from '~/modules/legal/vault/useVaultAct'
import type { VaultCollection } from '~/modules/legal/vault/vaultCollections'
import { GeneratorFields } from './GeneratorFields'
import { addVaultItems, changeVaultItem, type ItemValues } from './itemChanges'
import type { DecryptedItem } from './useDecryptedVaultItems'

const noTexts = { name: '', url: '', username: '', password: '', totp: '', notes: '' }

const kindOf = (type: string | undefined): ItemValues['itemType'] => (type === 'note' ? 'note' : 'login')

function useItemForm(item: DecryptedItem | undefined) {
  const { t } = useTranslation('passwords')
  return useForm(
    () => ({
      ...noTexts,
      ...item?.payload,
      name: item?.row.name ?? '',
      itemType: kindOf(item?.row.item_type),
      isFavorite: item?.row.is_favorite ?? false,
    }),
    ({ name, url, itemType }) => ({
      name: !name.trim() && !(itemType === 'login' && hostOf(url)) && t('nameMissing', 'Give it a name'),
    }),
  )
}

type ItemForm = ReturnType<typeof useItemForm>

/** As it is kept: a password exactly as it was typed, and of a note nothing but its text. */
function valuesOf({ name, itemType, isFavorite, ...typed }: ItemForm['values']): ItemValues {
  const { notes } = typed
  const payload = { ...typed, url: typed.url.trim(), username: typed.username.trim(), totp: typed.totp.trim() }
  return {
    name: name.trim() || hostOf(typed.url),
    itemType,
    isFavorite,
    payload: filledPayload(itemType === 'note' ? { notes } : payload),
  }
}

function LoginFields({ form }: { form: ItemForm }) {
  const { t } = useTranslation('passwords')
  const [isGenerating, setGenerating] = useState(false)
  const { totp, password } = form.values
  const fill = (next: string) => form.change({ password: next })
  const generate = () => {
    setGenerating(true)
    fill(generatePassword())
  }
  return (
    <>
      <TextField {...form.field('url')} label={t('fields.url', 'Website')} inputMode="url" autoCapitalize="none" />
      <TextField {...form.field('username')} label={t('fields.username', 'Username')} autoCapitalize="none" />
      <div className="grid gap-2">
        <div className="flex items-end gap-2">
          <PasswordField
            {...form.field('password')}
            autoComplete="new-password"
            label={t('fields.password', 'Password')}
          />
          <Button icon={Wand} onClick={generate}>
            {t('generator.action', 'Generate')}
          </Button>
        </div>
        <PasswordStrengthBar password={password} />
        {isGenerating && <GeneratorFields onChange={fill} />}
      </div>
      <PasswordField
        {...form.field('totp')}
        autoComplete="off"
        label={t('fields.totp', 'Key for one-time codes')}
        help={
          totp.trim() && !parseOneTimeCodeKey(totp)
            ? t('fields.noCodes', 'No codes can be made from this. It is kept as a text')
            : t('fields.totpHelp', 'The website shows it beside the QR code for authenticator apps')
        }
      />
    </>
  )
}

type Props = {
  collections: VaultCollection[]
  /** Where a new one goes, if that is clear. */
  collectionId?: string
  /** The one that is changed. */
  item?: DecryptedItem
  onClose: () => void
  onAdded?: (collectionId: string, id: string) => void
}

export function ItemDialog({ collections, collectionId, item, onClose, onAdded }: Props) {
  const { t } = useTranslation('passwords')
  const form = useItemForm(item)
  const choice = useCollectionChoice(collections, collectionId)
  const [id] = useState(() => crypto.randomUUID())
  const log = useLogVaultEvent()
  const { isBusy, act } = useVaultAct(t('item.failed', 'This could not be saved'))
  const isNote = form.values.itemType === 'note'

  async function save() {
    if (!form.check() || !choice.isNamed) return
    const values = valuesOf(form.values)
    const isSaved = await act(async () => {
      if (item) {
        await changeVaultItem(item.row, item.payload, values)
        log.mutate({ action: 'changed', collectionId: item.row.collection_id, itemId: item.row.id })
        return
      }
      const to = await choice.take()
      await addVaultItems(to, [{ ...values, id }])
      log.mutate({ action: 'added', collectionId: to, itemId: id })
      onAdded?.(to, id)
    })
    if (isSaved) onClose()
  }

  const title = isNote
    ? item
      ? t('item.editNote', 'Edit note')
      : t('item.addNote', 'Add note')
    : item
      ? t('item.editLogin', 'Edit login')
      : t('item.addLogin', 'Add login')
  return (
    <Dialog
      title={title}
      onClose={onClose}
      action={{ label: item ? t('item.save', 'Save') : title, onClick: () => void save(), loading: isBusy }}
    >
      <div className="grid gap-4">
        {!item && (
          <SegmentedRadioGroup
            label={t('item.kind', 'Kind')}
            hideLabel
            options={[
              { value: 'login', label: t('item.login', 'Login') },
              { value: 'note', label: t('item.note', 'Note') },
            ]}
            value={form.values.itemType}
            onChange={(itemType) => form.change({ itemType })}
          />
        )}
        <TextField
          {...form.field('name')}
          label={t('fields.name', 'Name')}
          help={t('fields.nameHelp', 'Names are not encrypted. Only people of the collection see them')}
        />
        {!isNote && <LoginFields form={form} />}
        <Textarea {...form.field('notes')} label={isNote ? t('fields.text', 'Text') : t('fields.notes', 'Notes')} />
        {!item && !collectionId && <CollectionChoice {...choice.fields} isTried={form.isTried} />}
        <Checkbox
          label={t('fields.favorite', 'Favorite')}
          value={form.values.isFavorite}
          onChange={(isFavorite) => form.change({ isFavorite })}
        />
      </div>
    </Dialog>
  )
}
