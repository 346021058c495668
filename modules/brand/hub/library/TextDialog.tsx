import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { offerBrandChange } from '~/modules/brand/hub/uses/brandChange'
import { useHubChanges } from '~/modules/brand/hub/useHubChanges'
import { wordsOf } from '~/shared/brand/assets/brandAssets'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { plainTextOf } from '~/packages/core/brand/savedText'
import { blocksOfHtml } from '~/shared/brand/assets/richText'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { TagInput } from '~/shared/ui/TagInput'
import { TextField } from '~/shared/ui/TextField'
import { TextEditor } from '~/shared/writing/TextEditor'
import { htmlOf } from './TextsSection'

type Props = { asset?: BrandAssetRow; onClose: () => void }

/** Writes a saved text, with bold words and links. */
export function TextDialog({ asset, onClose }: Props) {
  const { t } = useTranslation('brand')
  const { create, update } = useHubChanges()
  /** Sent again it is still the same text. */
  const [id] = useState(() => asset?.id ?? crypto.randomUUID())
  const { values, field, check } = useForm(
    () => ({ name: asset?.name ?? '', html: asset ? htmlOf(asset) : '', tags: asset?.tags ?? [] }),
    ({ name, html }) => ({
      name: !name.trim() && t('texts.nameMissing', 'Give the text a name'),
      html: !plainTextOf(blocksOfHtml(html)).trim() && t('texts.empty', 'Write the text'),
    }),
  )
  const words = field('html')
  const saveTextBrandAsset = () => {
    // The words without formats of older texts would stand beside the new ones.
    const content = JSON.parse(JSON.stringify(blocksOfHtml(values.html)))
    const fields = { id, name: values.name.trim(), tags: values.tags, data: { content, text: null } }
    const options = { onSuccess: onClose }
    const words = plainTextOf(blocksOfHtml(values.html))
    const follow = () => {
      onClose()
      if (asset && words !== wordsOf(asset))
        offerBrandChange({ assetId: id, assetName: fields.name, texts: { [id]: words } })
    }
    if (asset) update.mutate(fields, { onSuccess: follow })
    else create.mutate({ ...fields, asset_class: 'text' }, options)
  }
  return (
    <Dialog
      title={asset ? t('texts.edit', 'Edit text') : t('texts.new', 'New text')}
      onClose={onClose}
      action={{
        label: asset ? t('common:save', 'Save') : t('texts.create', 'Create text'),
        loading: create.isPending || update.isPending,
        onClick: () => check() && saveTextBrandAsset(),
      }}
    >
      <div className="grid gap-4">
        <TextField {...field('name')} label={t('name', 'Name')} required maxLength={200} />
        <div>
          <span className="mb-1.5 block text-sm font-medium">{t('texts.text', 'Text')}</span>
          <div className="min-h-32 rounded-md border border-input/70 px-3 py-2 has-focus-visible:border-ring">
            <TextEditor isPlain label={t('texts.text', 'Text')} value={words.value} onChange={words.onChange} />
          </div>
          <p className="mt-1.5 text-xs text-muted-foreground">
            {t('texts.help', 'Select words to make them bold or link them')}
          </p>
          {words.problem && (
            <p role="alert" className="mt-1 text-xs text-red-text">
              {words.problem}
            </p>
          )}
        </div>
        <TagInput {...field('tags')} label={t('details.tags', 'Tags')} />
      </div>
    </Dialog>
  )
}
