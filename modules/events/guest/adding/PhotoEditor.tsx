import { Trash2, Undo2 } from 'lucide-react'
import { type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { InkWindow } from '~/shared/ui/InkWindow'
import { useSwipeGesture } from '~/shared/ui/useSwipeGesture'
import { compressEventPhoto } from './compressEventPhoto'
import { EditorFoot } from './EditorFoot'
import { letterSize, type PhotoOverlay, renderPhotoEdits } from './renderPhotoEdits'
import { useEdits } from './useEdits'
import { binEdge, useOverlayGesture } from './useOverlayGesture'
import type { NewPhoto } from './waitingPhotos'

type Props = { files: File[]; onAdd: (photos: NewPhoto[]) => Promise<unknown>; onClose: () => void }

/** How the keyboard moves, sizes and turns what lies on a photo. */
function movedByKey(overlay: PhotoOverlay, { key, shiftKey }: KeyboardEvent): PhotoOverlay | undefined {
  const step = shiftKey ? 10 : 2
  const changes: Record<string, Partial<PhotoOverlay>> = {
    ArrowLeft: { x: overlay.x - step },
    ArrowRight: { x: overlay.x + step },
    ArrowUp: { y: overlay.y - step },
    ArrowDown: { y: Math.min(binEdge, overlay.y + step) },
    '+': { scale: overlay.scale * 1.1 },
    '-': { scale: overlay.scale / 1.1 },
    '.': { rotation: overlay.rotation + 5 },
    ',': { rotation: overlay.rotation - 5 },
  }
  return changes[key] && { ...overlay, ...changes[key] }
}

async function readyPhoto(file: File, photo: HTMLImageElement | null, edits: PhotoOverlay[]): Promise<NewPhoto> {
  const edited = photo && edits.length > 0 ? await renderPhotoEdits(photo, edits) : undefined
  const caption = edits.flatMap(({ type, content }) => (type === 'caption' ? [content] : [])).join(' ')
  const size = { width: photo?.naturalWidth || undefined, height: photo?.naturalHeight || undefined }
  return { file: await compressEventPhoto(edited ?? file), caption, ...size }
}

/** Puts stickers and words on photos before they go out. */
export function PhotoEditor({ files, onAdd, onClose }: Props) {
  const { t } = useTranslation('social')
  const [addresses, setAddresses] = useState<string[]>([])
  useEffect(() => {
    const made = files.map((file) => URL.createObjectURL(file))
    setAddresses(made)
    return () => made.forEach((address) => URL.revokeObjectURL(address))
  }, [files])
  const photos = useRef<(HTMLImageElement | null)[]>([])
  const [width, setWidth] = useState(0)
  const edits = useEdits(files.length)
  const { at, own, chosen, current, change, setChosen, go } = edits
  const gesture = useOverlayGesture((next) => change(chosen, next))
  const swipe = useSwipeGesture({ onSwipeLeft: () => go(1), onSwipeRight: () => go(-1) }, { enabled: chosen === -1 })

  const finish = async () => {
    const ready = files.map((file, place) =>
      readyPhoto(file, photos.current[place] ?? null, edits.overlays[place] ?? []),
    )
    await onAdd(await Promise.all(ready))
    onClose()
  }
  const pressKey = (event: KeyboardEvent, place: number, overlay: PhotoOverlay) => {
    const moved = movedByKey(overlay, event)
    if (event.key === 'Delete' || event.key === 'Backspace') change(place, undefined)
    else if (moved) change(place, moved)
    else return
    event.preventDefault()
  }

  return (
    <InkWindow
      title={t('editPhotos', 'Photos to add')}
      backLabel={t('dontAdd', 'Don’t add them')}
      note={files.length > 1 && t('placeOfPhoto', '{{at}} of {{total}}', { at: at + 1, total: files.length })}
      tools={
        <IconButton
          icon={Undo2}
          iconSize={18}
          label={t('undoLast', 'Take the last one off')}
          disabled={own.length === 0}
          onClick={() => change(own.length - 1, undefined)}
        />
      }
      onKeyDown={({ key, target }) => {
        if (target instanceof HTMLElement && target.closest('input, [aria-pressed]')) return
        if (key === 'ArrowLeft') go(-1)
        if (key === 'ArrowRight') go(1)
      }}
      onClose={onClose}
    >
      <div {...swipe} className="relative flex min-h-0 flex-1 items-center justify-center overflow-hidden px-4">
        {addresses.map((address, place) => (
          <div key={address} hidden={place !== at} className="relative max-h-full touch-none">
            <img
              ref={(element) => void (photos.current[place] = element)}
              src={address}
              alt={files[place]?.name}
              draggable={false}
              onLoad={({ currentTarget }) => place === at && setWidth(currentTarget.clientWidth)}
              className="max-h-[calc(100dvh-15rem)] max-w-full rounded-lg object-contain"
            />
            {place === at &&
              own.map((overlay, index) => (
                <OnPhoto
                  key={index}
                  overlay={overlay}
                  width={photos.current[place]?.clientWidth || width}
                  isChosen={index === chosen}
                  onChoose={() => setChosen(index)}
                  onKeyDown={(event) => pressKey(event, index, overlay)}
                  handlers={gesture(overlay)}
                />
              ))}
          </div>
        ))}
        {current && current.y > binEdge - 10 && (
          <span className="absolute bottom-2 flex size-11 items-center justify-center rounded-full bg-destructive text-destructive-foreground">
            <Trash2 size={20} aria-hidden />
          </span>
        )}
      </div>
      <EditorFoot edits={edits} count={files.length} onFinish={finish} />
    </InkWindow>
  )
}

type OnPhotoProps = {
  overlay: PhotoOverlay
  /** Of the photo as it is shown. */
  width: number
  isChosen: boolean
  onChoose: () => void
  onKeyDown: (event: KeyboardEvent) => void
  handlers: ReturnType<ReturnType<typeof useOverlayGesture>>
}

function OnPhoto({ overlay, width, isChosen, onChoose, onKeyDown, handlers }: OnPhotoProps) {
  const { type, content, x, y, rotation, scale, color } = overlay
  const isCaption = type === 'caption'
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      {...handlers}
      onPointerDown={(event) => {
        onChoose()
        handlers.onPointerDown(event)
      }}
      onFocus={onChoose}
      onKeyDown={onKeyDown}
      style={{
        left: `${x}%`,
        top: `${y}%`,
        transform: `translate(-50%, -50%) rotate(${rotation}deg) scale(${scale})`,
        fontSize: letterSize(overlay, width),
        ...(isCaption && { color, WebkitTextStroke: '0.08em rgb(0 0 0 / 0.5)', paintOrder: 'stroke fill' }),
      }}
      className={classes(
        'absolute touch-none px-1 leading-none whitespace-nowrap select-none',
        isCaption && 'heading font-bold',
        isChosen && 'outline-1 outline-white',
      )}
    >
      {content}
    </button>
  )
}
