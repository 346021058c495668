/*
 * Shows the picture that fills the chosen shapes, with a button to replace it and a select for how
 * it fits. Replacing is left to the caller through onChoose, while the fit is written straight to
 * the elements.
 */
import { ImageUp } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { PictureFit } from '~/shared/drawing/page/pictureFields'
import { Button } from '~/shared/ui/Button'
import { Select } from '~/shared/ui/Select'
import { sharedValue, useElementChange } from './useElementChange'

/** The picture that fills a shape, and how it lies in it. */
export function PictureFillFields({ elements, onChoose }: { elements: CanvasElement[]; onChoose: () => void }) {
  const { t } = useTranslation('editor')
  // Permission is asked for a change of the fill, and that one answer switches both the button and
  // the select, although the select writes imageObjectFit.
  const { canChange, change } = useElementChange(elements, { fill: '' })
  // One preview has to stand for all the chosen elements, so it is drawn only when their shared
  // source gives an address.
  const src = resolveMediaSrc(sharedValue(elements, ({ imageSrc }) => imageSrc))
  const fits: { value: PictureFit; label: string }[] = [
    { value: 'cover', label: t('picture.cover', 'Fill the shape') },
    { value: 'contain', label: t('picture.contain', 'Show all of it') },
    { value: 'fill', label: t('picture.stretch', 'Stretch') },
  ]
  // An element without a stored fit counts as cover. One that says so outright and one that says
  // nothing therefore agree, and the select does not show them as mixed.
  return (
    <div className="flex items-center gap-2">
      {src && <img src={src} alt="" className="size-15 shrink-0 rounded-sm bg-muted object-cover" />}
      <div className="grid min-w-0 flex-1 gap-1">
        <Button size="sm" variant="soft" icon={ImageUp} disabled={!canChange} onClick={onChoose}>
          {t('picture.replace', 'Replace image')}
        </Button>
        <Select
          inset
          hideLabel
          size="sm"
          label={t('picture.fit', 'How the image fits')}
          disabled={!canChange}
          options={fits}
          placeholder={t('text.mixed', 'Mixed')}
          value={sharedValue(elements, ({ imageObjectFit = 'cover' }) => imageObjectFit)}
          onChange={(imageObjectFit) => change({ imageObjectFit })}
        />
      </div>
    </div>
  )
}
