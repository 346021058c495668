import { brandFile } from '~/modules/brand/services/brandFile'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { useUpdatePersonalAsset } from '~/shared/brand/assets/useBrandAssets'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

type Props = { asset: BrandAssetRow; onClose: () => void }

/** One of a person's own files, to be seen or heard, and named. */
export function PersonalFileDialog({ asset, onClose }: Props) {
  const { t } = useTranslation('brand')
  const update = useUpdatePersonalAsset({ failureTitle: t('personal.notRenamed', 'The name could not be changed') })
  const { values, field, check } = useForm({ name: asset.name }, ({ name }) => ({
    name: !name.trim() && t('personal.nameMissing', 'Enter a name'),
  }))
  const save = () => update.mutate({ id: asset.id, name: values.name.trim() }, { onSuccess: onClose })
  return (
    <Dialog
      title={asset.name}
      onClose={onClose}
      action={{ label: t('common:save', 'Save'), loading: update.isPending, onClick: () => check() && save() }}
    >
      <div className="grid gap-4">
        <Content asset={asset} />
        <TextField {...field('name')} label={t('name', 'Name')} required maxLength={200} />
      </div>
    </Dialog>
  )
}

function Content({ asset }: Pick<Props, 'asset'>) {
  const { name, mime_type: type } = asset
  const { storageKey, url = '' } = brandFile(asset)
  const { getUrl } = useBatchSignedUrls(storageKey ? [storageKey] : [])
  const address = (storageKey ? getUrl(storageKey) : resolveMediaSrc(url)) || undefined
  // oxlint-disable-next-line jsx-a11y/media-has-caption
  if (type?.startsWith('audio/')) return <audio controls src={address} aria-label={name} className="w-full" />
  if (type?.startsWith('video/'))
    // oxlint-disable-next-line jsx-a11y/media-has-caption
    return <video controls src={address} aria-label={name} className="max-h-80 w-full rounded-md bg-stage" />
  if (!type?.startsWith('image/')) return null
  return (
    <span className="flex h-72 items-center justify-center rounded-md bg-muted p-4">
      {address && <img src={address} alt={name} className="max-h-full max-w-full object-contain" />}
    </span>
  )
}
