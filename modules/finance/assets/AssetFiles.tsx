/*
 * Shows the photo and the receipt of an asset, and lets each be added, replaced or removed. A
 * chosen file goes through a single mutation, which first stores it and then hands the resulting
 * key to `save` as a change of one column. What the asset holds are storage keys, so signed URLs
 * are fetched before anything can be displayed. Both slots share the mutation, and its variables
 * tell which one is busy.
 */
import { useMutation } from '@tanstack/react-query'
import { RefreshCw, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { chooseFile } from '~/shared/files/chooseFile'
import { useCaller } from '~/shared/records/useCaller'
import { Button } from '~/shared/ui/Button'
import { FileDrop } from '~/shared/ui/FileDrop'
import { storeAssetFile, type Asset } from './assetsData'

/**
 * A column left out stays as it is; null removes the reference to the file.
 */
type Keys = Partial<Pick<Asset, 'image_url' | 'receipt_url'>>
type Props = { asset: Asset; save?: (changes: Keys) => void }

/** How an asset looks, and what proves its price. */
export function AssetFiles({ asset, save }: Props) {
  const { t } = useTranslation('equipment')
  const caller = useCaller()
  const { image_url, receipt_url } = asset
  // Empty slots are dropped first, so only real keys are asked for.
  const { getUrl } = useBatchSignedUrls([image_url, receipt_url].filter((key) => key !== null))
  // The computed name turns the slot into the column, as in `{ receipt_url: key }`. `save` runs
  // only after the file is stored, so a failed upload leaves the former file in place on the
  // asset.
  const store = useMutation({
    mutationFn: async ({ name, file }: { name: keyof Keys; file: File }) => ({
      [name]: await storeAssetFile(caller().workspaceId, asset.id, file),
    }),
    onSuccess: save,
    meta: { failureTitle: t('uploadFailed', 'Upload failed') },
  })
  // Either may be empty although the asset has a key, when there is no URL for it. The image or
  // link is then left out, while the buttons below it still work.
  const [photo, receipt] = [image_url && getUrl(image_url), receipt_url && getUrl(receipt_url)]
  // Takes the first file of a drop and ignores an empty one. The mutation reports no progress, so
  // the bar stands at a fixed half until the upload ends, and only in the slot whose name matches.
  const drop = (name: keyof Keys, label: string, accept: string) =>
    save && (
      <FileDrop
        label={label}
        accept={accept}
        maxBytes={50_000_000}
        onFiles={([file]) => file && store.mutate({ name, file })}
        uploads={
          store.isPending && store.variables.name === name
            ? [{ id: name, name: store.variables.file.name, progress: 0.5 }]
            : []
        }
      />
    )
  /** Below a file that is there: another one in its place, or none. */
  const actions = (name: keyof Keys, label: string, accept: string) =>
    save && (
      <span className="flex gap-1">
        <Button
          size="sm"
          variant="ghost"
          icon={RefreshCw}
          loading={store.isPending && store.variables.name === name}
          aria-label={t('replaceFile', 'Replace: {{name}}', { name: label })}
          onClick={() => chooseFile(accept, (file) => store.mutate({ name, file }))}
        >
          {t('replace', 'Replace')}
        </Button>
        <Button
          size="sm"
          variant="ghost"
          icon={X}
          aria-label={t('removeFile', 'Remove: {{name}}', { name: label })}
          onClick={() => save({ [name]: null })}
        >
          {t('common:remove', 'Remove')}
        </Button>
      </span>
    )
  // Somebody who may not edit sees nothing at all when both slots are empty. With one file present
  // only that one shows, since `drop` and `actions` give nothing without `save`.
  if (!save && !image_url && !receipt_url) return null
  return (
    <div className="grid items-start gap-4 sm:grid-cols-2">
      {image_url ? (
        <div className="grid gap-1.5">
          {photo && (
            <a href={photo} target="_blank" rel="noopener noreferrer">
              <img src={photo} alt={asset.asset_name} className="max-h-56 rounded-md border object-contain" />
            </a>
          )}
          {actions('image_url', t('photo', 'Photo'), 'image/*')}
        </div>
      ) : (
        drop('image_url', t('photo', 'Photo'), 'image/*')
      )}
      {receipt_url ? (
        <div className="grid gap-1.5">
          {receipt && (
            <a
              href={receipt}
              target="_blank"
              rel="noopener noreferrer"
              className="touch-target relative text-sm font-medium text-primary-text hover:underline"
            >
              {t('openReceipt', 'Open receipt')}
            </a>
          )}
          {actions('receipt_url', t('receipt', 'Receipt'), 'application/pdf,image/*')}
        </div>
      ) : (
        drop('receipt_url', t('receipt', 'Receipt'), 'application/pdf,image/*')
      )}
    </div>
  )
}
