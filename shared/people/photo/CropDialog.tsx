import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useFileSource } from '~/shared/feedback/useFileSource'
import { Dialog } from '~/shared/ui/Dialog'
import { Slider } from '~/shared/ui/Slider'
import { movedCrop, squareOf, wholePhoto, type PhotoCrop } from './photoCrop'

/** In pixels of the page. */
const frame = 256
const step = 8
const steps: Record<string, [right: number, down: number]> = {
  ArrowLeft: [step, 0],
  ArrowRight: [-step, 0],
  ArrowUp: [0, step],
  ArrowDown: [0, -step],
}

type Props = { photo: File; isSaving: boolean; onClose: () => void; onDone: (crop: PhotoCrop) => void }

/** Chooses the part of a photo that stands beside a name, by dragging or with the arrow keys. */
export function CropDialog({ photo, isSaving, onClose, onDone }: Props) {
  const { t } = useTranslation('ui-settings')
  const source = useFileSource(photo)
  const [size, setSize] = useState<{ width: number; height: number }>()
  const [crop, setCrop] = useState(wholePhoto)
  const [hasFailed, setFailed] = useState(false)
  const { left, top, side } = squareOf(size ?? { width: frame, height: frame }, crop)
  const scale = frame / side
  const move = (right: number, down: number) =>
    size && setCrop((now) => movedCrop(size, now, right / scale, down / scale))
  return (
    <Dialog
      size="sm"
      title={t('profile.cropPhoto', 'Crop your photo')}
      text={t('profile.cropText', 'Drag it to where it fits')}
      onClose={onClose}
      action={{
        label: t('profile.usePhoto', 'Use photo'),
        onClick: () => onDone(crop),
        loading: isSaving,
        disabled: !size,
      }}
    >
      <div className="grid justify-items-center gap-5">
        <button
          type="button"
          aria-label={t('profile.movePhoto', 'Move the photo with the arrow keys')}
          onKeyDown={(event) => {
            const way = steps[event.key]
            if (!way) return
            event.preventDefault()
            move(...way)
          }}
          onPointerDown={(event) => event.currentTarget.setPointerCapture(event.pointerId)}
          onPointerMove={(event) => event.buttons > 0 && move(event.movementX, event.movementY)}
          style={{ width: frame, height: frame }}
          className="relative cursor-grab touch-none overflow-hidden rounded-full bg-muted active:cursor-grabbing"
        >
          {hasFailed ? (
            <span role="alert" className="px-6 text-sm text-red-text">
              {t('profile.unreadablePhoto', 'This browser cannot read the image. Choose a JPEG or PNG.')}
            </span>
          ) : (
            <img
              ref={source}
              alt=""
              draggable={false}
              onLoad={({ currentTarget: { naturalWidth: width, naturalHeight: height } }) => setSize({ width, height })}
              onError={() => setFailed(true)}
              style={{
                width: (size?.width ?? frame) * scale,
                transform: `translate(${-left * scale}px, ${-top * scale}px)`,
              }}
              className="absolute start-0 top-0 max-w-none"
            />
          )}
        </button>
        <div className="w-full">
          <Slider
            label={t('profile.zoomPhoto', 'Size')}
            min={1}
            max={4}
            step={0.1}
            value={crop.zoom}
            disabled={!size}
            onChange={(zoom) => setCrop({ ...crop, zoom })}
          />
        </div>
      </div>
    </Dialog>
  )
}
