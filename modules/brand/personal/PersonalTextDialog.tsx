import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { wordsOf } from '~/shared/brand/assets/brandAssets'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { useCreatePersonalAsset, useUpdatePersonalAsset } from '~/shared/brand/assets/useBrandAssets'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

type Props = { asset?: BrandAssetRow; folderId: string | null; onClose: () => void }

/** Words that a person uses again and again. */
export function PersonalTextDialog({ asset, folderId, onClose }: Props) {
  const { t } = useTranslation('brand')
  const failure = { failureTitle: t('personal.textNotSaved', 'The text could not be saved') }
  const [create, update] = [useCreatePersonalAsset(failure), useUpdatePersonalAsset(failure)]
  /** Sent again it is still the same text. */
  const [id] = useState(() => asset?.id ?? crypto.randomUUID())
  const { values, field, check } = useForm(
    { name: asset?.name ?? '', words: asset ? wordsOf(asset) : '' },
    ({ name, words }) => ({
      name: !name.trim() && t('texts.nameMissing', 'Give the text a name'),
      words: !words.trim() && t('texts.empty', 'Write the text'),
    }),
  )
  const save = () => {
    const fields = { id, name: values.name.trim(), data: { text_content: values.words } }
    if (asset) update.mutate(fields, { onSuccess: onClose })
    else create.mutate({ ...fields, asset_class: 'text', folder_id: folderId }, { onSuccess: onClose })
  }
  return (
    <Dialog
      title={asset ? t('texts.edit', 'Edit text') : t('texts.new', 'New text')}
      onClose={onClose}
      action={{
        label: asset ? t('common:save', 'Save') : t('texts.create', 'Create text'),
        loading: create.isPending || update.isPending,
        onClick: () => check() && save(),
      }}
    >
      <div className="grid gap-4">
        <TextField {...field('name')} label={t('name', 'Name')} required maxLength={200} />
        <Textarea {...field('words')} label={t('texts.text', 'Text')} required rows={6} />
      </div>
    </Dialog>
  )
}
