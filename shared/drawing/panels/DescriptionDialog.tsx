/*
 * Edits the description of one asset and saves it through the mutation that belongs to its
 * library. The text lives in the dialog until Save is pressed, so closing it drops the changes.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AssetSource } from '~/shared/brand/assets/brandAssets'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { useUpdateBrandAssetDescription, useUpdatePersonalAssetDescription } from '~/shared/brand/assets/useBrandAssets'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'
import { descriptionOf } from './pictureFile'

type Props = { source: AssetSource; asset: BrandAssetRow; onClose: () => void }

/** What a picture shows, by which others find it. */
export function DescriptionDialog({ source, asset, onClose }: Props) {
  const { t } = useTranslation('editor')
  // Read once on opening; if the asset is loaded again meanwhile, what is being typed is not
  // overwritten.
  const [description, setDescription] = useState(() => descriptionOf(asset))
  const meta = { failureTitle: t('assets.notDescribed', 'The description could not be saved') }
  // Both hooks run on each render, since React does not allow choosing between them; the source
  // only picks which result is used.
  const changes = { brand: useUpdateBrandAssetDescription(meta), personal: useUpdatePersonalAssetDescription(meta) }
  const change = changes[source]
  return (
    <Dialog
      size="sm"
      title={t('assets.describeTitle', 'Describe “{{name}}”', { name: asset.name })}
      onClose={onClose}
      action={{
        label: t('assets.saveDescription', 'Save'),
        loading: change.isPending,
        // Space around the words is cut, and an empty description can be saved. The dialog closes
        // on success alone, so after a failure the words are still there to try again.
        onClick: () => change.mutate({ id: asset.id, description: description.trim() }, { onSuccess: onClose }),
      }}
    >
      <Textarea
        autoFocus
        label={t('assets.description', 'Description')}
        help={t('assets.descriptionHelp', 'Searching finds the image by these words')}
        maxLength={1000}
        value={description}
        onChange={setDescription}
      />
    </Dialog>
  )
}
