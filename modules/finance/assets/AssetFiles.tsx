import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useCaller } from '~/shared/records/useCaller'
import { FileDrop } from '~/shared/ui/FileDrop'
import { storeAssetFile, type Asset } from './assetsData'

type Keys = Partial<Pick<Asset, 'image_url' | 'receipt_url'>>
type Props = { asset: Asset; save?: (changes: Keys) => void }

/** How an asset looks, and what proves its price. */
export function AssetFiles({ asset, save }: Props) {
  const { t } = useTranslation('equipment')
  const caller = useCaller()
  const { image_url, receipt_url } = asset
  const { getUrl } = useBatchSignedUrls([image_url, receipt_url].filter((key) => key !== null))
  const store = useMutation({
    mutationFn: async ({ name, file }: { name: keyof Keys; file: File }) => ({
      [name]: await storeAssetFile(caller().workspaceId, asset.id, file),
    }),
    onSuccess: save,
    meta: { failureTitle: t('uploadFailed', 'Upload failed') },
  })
  const [photo, receipt] = [image_url && getUrl(image_url), receipt_url && getUrl(receipt_url)]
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
  if (!save && !image_url && !receipt_url) return null
  return (
    <div className="grid items-start gap-4 sm:grid-cols-2">
      {photo ? (
        <a href={photo} target="_blank" rel="noopener noreferrer">
          <img src={photo} alt={asset.asset_name} className="max-h-56 rounded-md border object-contain" />
        </a>
      ) : (
        !image_url && drop('image_url', t('photo', 'Photo'), 'image/*')
      )}
      {receipt ? (
        <a
          href={receipt}
          target="_blank"
          rel="noopener noreferrer"
          className="text-sm font-medium text-primary-text hover:underline"
        >
          {t('openReceipt', 'Open receipt')}
        </a>
      ) : (
        !receipt_url && drop('receipt_url', t('receipt', 'Receipt'), 'application/pdf,image/*')
      )}
    </div>
  )
}
