import { Trash2, Undo2 } from 'lucide-react'
import { type KeyboardEvent, type ReactNode, useEffect, useRef, useState } from 'react'
import { decodePicture } from '~/packages/core/files/decodePicture'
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

async function readyPhoto(file: File, edits: PhotoOverlay[]): Promise<NewPhoto> {
  const photo = await decodePicture(file)
  const edited = photo && edits.length > 0 ? await renderPhotoEdits(photo, edits) : undefined
  const caption = edits.flatMap(({ type, content }) => (type === 'caption' ? [content] : [])).join(' ')
  const size = { width: photo?.naturalWidth || undefined, height: photo?.naturalHeight || undefined }
  return { file: await compressEventPhoto(edited ?? file), caption, ...size }
}

/** Puts stickers and words on photos before they go out. */
export function PhotoEditor({ files, onAdd, onClose }: Props) {
  const { t } = useTranslation('social')
  const edits = useEdits(files.length)
  const { at, own, chosen, current, change, setChosen, go } = edits
  const gesture = useOverlayGesture((next) => change(chosen, next))
  const swipe = useSwipeGesture({ onSwipeLeft: () => go(1), onSwipeRight: () => go(-1) }, { enabled: chosen === -1 })

  const finish = async () => {
    const ready: NewPhoto[] = []
    // oxlint-disable-next-line no-await-in-loop -- many large photos at once are too much for a phone
    for (const [place, file] of files.entries()) ready.push(await readyPhoto(file, edits.overlays[place] ?? []))
    await onAdd(ready)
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
          label={t('undoLast', 'Remove the last one')}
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
        {files.map((file, place) => (
          <Photo key={place} file={file} isShown={place === at}>
            {(width) =>
              place === at &&
              own.map((overlay, index) => (
                <OnPhoto
                  key={index}
                  overlay={overlay}
                  width={width}
                  isChosen={index === chosen}
                  onChoose={() => setChosen(index)}
                  onKeyDown={(event) => pressKey(event, index, overlay)}
                  handlers={gesture(overlay)}
                />
              ))
            }
          </Photo>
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

type PhotoProps = { file: File; isShown: boolean; children: (width: number) => ReactNode }

/** One of the photos, with what lies on it. That knows how wide the photo is shown. */
function Photo({ file, isShown, children }: PhotoProps) {
  const photo = useRef<HTMLImageElement>(null)
  const [width, setWidth] = useState(0)
  useEffect(() => {
    const element = photo.current
    if (!element) return
    const address = URL.createObjectURL(file)
    element.src = address
    const sizes = new ResizeObserver(() => setWidth(element.clientWidth))
    sizes.observe(element)
    return () => {
      sizes.disconnect()
      URL.revokeObjectURL(address)
    }
  }, [file])
  return (
    <div hidden={!isShown} className="relative max-h-full touch-none">
      <img
        ref={photo}
        alt={file.name}
        draggable={false}
        className="max-h-[calc(100dvh-15rem)] max-w-full rounded-lg object-contain"
      />
      {children(width)}
    </div>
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
      dir="auto"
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
