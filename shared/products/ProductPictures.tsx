import { move } from '@dnd-kit/helpers'
import { Camera, ImagePlus, LoaderCircle } from 'lucide-react'
import { useState, type ChangeEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { DragArea } from '~/shared/ui/DragArea'
import { showToast } from '~/shared/ui/showToast'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { CatalogGalleryThumb } from '~/shared/ui/CatalogGalleryThumb'
import { takeShown } from '~/shared/ui/takeShown'
import { uploadProductImage } from './uploadProductImage'

type Props = {
  pictures: string[]
  /** Gets what to make of the pictures as they are by then: several may arrive at once. */
  onChange: (change: (pictures: string[]) => string[]) => void
  /** While pictures are on their way. */
  onBusy?: (isBusy: boolean) => void
}

const tile =
  'relative flex size-20 flex-col items-center justify-center gap-1 rounded-md border border-dashed border-input px-1 text-center text-2xs text-muted-foreground hover:bg-hover has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-ring'

/** The pictures of a product in their order. On phones and tablets the camera is one of the ways to get them. */
export function ProductPictures({ pictures, onChange, onBusy }: Props) {
  const { t } = useTranslation('products')
  const workspaceId = useWorkspaceId()
  const hasCamera = useMatchMedia('(pointer: coarse)')
  const [moved, setMoved] = useState<string[]>()
  const [waiting, setWaiting] = useState(0)
  const shown = moved ?? pictures

  const take = (event: ChangeEvent<HTMLInputElement>) => {
    const files = [...(event.target.files ?? [])]
    event.target.value = ''
    if (files.length > 0) takeShown(files, 'image/*', (shown) => void add(shown))
  }
  const add = async (files: File[]) => {
    setWaiting(files.length)
    onBusy?.(true)
    const uploads = await Promise.allSettled(files.map((file) => uploadProductImage(workspaceId, file)))
    const arrived = uploads.flatMap((upload) => (upload.status === 'fulfilled' ? [upload.value] : []))
    if (arrived.length > 0) onChange((before) => [...before, ...arrived])
    const failure = uploads.find((upload) => upload.status === 'rejected')
    if (failure) {
      const text = failure.reason instanceof Error ? failure.reason.message : undefined
      showToast({ kind: 'error', title: t('catalog.imageUploadError', 'Failed to upload image'), text })
    }
    setWaiting(0)
    onBusy?.(false)
  }
  const field = { type: 'file', accept: 'image/*', className: 'absolute inset-0 opacity-0', disabled: waiting > 0 }
  return (
    <DragArea
      onDragOver={(event) => setMoved((before) => move(before ?? pictures, event))}
      onDragEnd={({ canceled }) => {
        if (!canceled && moved) onChange(() => moved)
        setMoved(undefined)
      }}
    >
      <ul aria-label={t('pictures', 'Images')} className="flex flex-wrap gap-3">
        {shown.map((url, index) => (
          <CatalogGalleryThumb
            key={url}
            url={url}
            index={index}
            isFirst={index === 0 && shown.length > 1}
            onRemove={() => onChange((before) => before.filter((other) => other !== url))}
          />
        ))}
        {Array.from({ length: waiting }, (_, index) => (
          <li key={index}>
            <output
              aria-label={t('uploading', 'The image is on its way')}
              className="flex size-20 items-center justify-center rounded-md bg-muted text-subtle-foreground"
            >
              <LoaderCircle size={16} className="animate-spin" aria-hidden />
            </output>
          </li>
        ))}
        {hasCamera && (
          <li>
            <label className={tile}>
              <Camera size={20} aria-hidden />
              {t('takePhoto', 'Take photo')}
              <input {...field} capture="environment" onChange={take} />
            </label>
          </li>
        )}
        <li>
          <label className={tile}>
            <ImagePlus size={20} aria-hidden />
            {t('addPictures', 'Add images')}
            <input {...field} multiple onChange={take} />
          </label>
        </li>
      </ul>
    </DragArea>
  )
}
