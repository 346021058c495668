/*
 * Edits what lies behind a page: a colour or gradient, and a picture over it with its own opacity.
 * The parent holds the background, and an edit here builds a new object from the one passed in and
 * hands it to onUpdate, with onCommit to close the edit. withBackgroundFill and shownBackground
 * belong together: the first decides which fields remain after a choice, the second which of them
 * is seen. Colour, gradient and picture may therefore stand side by side in one background, with
 * type deciding between them.
 */
import { ImageUp, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { CompactFillPicker } from '~/shared/drawing/fill/CompactFillPicker'
import type { PageBackground } from '~/shared/drawing/page/designPage'
import { fillToCss, fillToPaint, type FillValue, readFill } from '~/shared/drawing/paint/fillValue'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'

const white = '#ffffff'

/** What lies behind the elements of a page, or behind its picture. */
export const shownBackground = ({ type, gradient, color }: PageBackground): string =>
  (type === 'gradient' || type === 'image' ? gradient : undefined) || color || white

/** The background with another colour or gradient. A picture stays, and what was chosen is seen behind it. */
export function withBackgroundFill(background: PageBackground, value: string): PageBackground {
  // The kind is told from the text alone: linear-gradient(…) and radial-gradient(…) both hold this
  // piece, and a plain colour such as #ff0000 does not.
  const isGradient = value.includes('gradient(')
  const isPicture = background.type === 'image'
  // The old colour stays in the object but is not seen, as shownBackground takes the gradient
  // first.
  if (isGradient) return { ...background, type: isPicture ? 'image' : 'gradient', gradient: value }
  // The gradient has to go here. Behind a picture shownBackground prefers it to the colour, so a
  // colour chosen now would stay hidden.
  return { ...background, type: isPicture ? 'image' : 'color', color: value, gradient: undefined }
}

/**
 * onUpdate takes the whole background and not a patch, so a field left out of it is gone.
 */
type Props = {
  background: PageBackground | undefined
  onUpdate: (background: PageBackground) => void
  onCommit: () => void
  /** The colours of the design, offered first. */
  projectColors: string[]
  disabled?: boolean
  /** Asks for a file; it is shown once it is stored. */
  onChoosePicture?: () => void
}

export function PageBackgroundField(props: Props) {
  // A page without a background counts as an empty one, which shownBackground shows as white.
  const { background = {}, onUpdate, onCommit, projectColors, disabled, onChoosePicture } = props
  const { t } = useTranslation('editor')
  const src = resolveMediaSrc(background.imageSrc)
  // A source or a storage key is enough to count as a picture. The row with opacity and removal
  // then shows even where src is empty, with a plain tile for the preview.
  const isPicture = background.type === 'image' && !!(background.imageSrc || background.imageStorageKey)
  const removePicture = () => {
    // Both references are taken out, while the fill and the opacity of the picture stay in rest.
    const { imageSrc: _src, imageStorageKey: _key, ...rest } = background
    // Whatever fill was seen behind the picture takes over: a gradient if there is one, otherwise
    // the colour.
    onUpdate({ ...rest, type: rest.gradient ? 'gradient' : 'color' })
    // A click is a finished edit, unlike typing or dragging in the fields, so it is committed at
    // once and after the update.
    onCommit()
  }
  // An emptied opacity field gives null, which is passed over, so the last number stays. A
  // background without an opacity shows 100.
  return (
    <div className="grid gap-2">
      <CompactFillPicker
        label={t('page.backgroundColor', 'Background color')}
        disabled={disabled}
        isUsedFirst
        used={projectColors}
        value={readFill(shownBackground(background))}
        onChange={(fill: FillValue) =>
          onUpdate(withBackgroundFill(background, fill.type === 'diamond' ? fillToCss(fill) : fillToPaint(fill)))
        }
        onCommit={onCommit}
      />
      {isPicture && (
        <div className="flex items-center gap-2 text-sm">
          <span className="size-10 shrink-0 overflow-hidden rounded-sm bg-muted ring-1 ring-border">
            {src && <img src={src} alt="" className="size-full object-cover" />}
          </span>
          <span className="min-w-0 flex-1 truncate">{t('canvasPageBackground.image', 'Image')}</span>
          <div className="w-20">
            <NumberField
              inset
              hideLabel
              label={t('canvasPageBackground.opacity', 'Opacity of the image')}
              unit="%"
              min={0}
              max={100}
              decimals={0}
              disabled={disabled}
              value={background.imageOpacity ?? 100}
              onChange={(imageOpacity) => imageOpacity !== null && onUpdate({ ...background, imageOpacity })}
              onCommit={onCommit}
            />
          </div>
          <IconButton
            size="sm"
            icon={X}
            label={t('canvasPageBackground.removeImage', 'Remove image')}
            disabled={disabled}
            onClick={removePicture}
          />
        </div>
      )}
      {onChoosePicture && (
        <Button size="sm" variant="soft" icon={ImageUp} disabled={disabled} onClick={onChoosePicture}>
          {isPicture ? t('picture.replace', 'Replace image') : t('canvasPageBackground.addImage', 'Add image')}
        </Button>
      )}
    </div>
  )
}
