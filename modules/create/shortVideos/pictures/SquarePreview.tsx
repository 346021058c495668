import { colon } from '~/packages/core/languages/colon'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSlower } from '~/shared/ui/useSlower'
import { previewPicture } from './makePictures'
import type { PictureDraft } from './pictureDraft'

type Props = { draft: PictureDraft; isSingle: boolean; brandLogo: string | null; index: number }

/** A picture as it will be in its file, as the same code draws both. */
export function SquarePreview({ draft, isSingle, brandLogo, index }: Props) {
  const { t } = useTranslation('glinto')
  const canvas = useRef<HTMLCanvasElement>(null)
  const [hasFailed, setFailed] = useState(false)
  const shown = useSlower(draft, 120)
  useEffect(() => {
    if (!shown.slides[index]) return undefined
    let isOver = false
    previewPicture({ draft: shown, isSingle, brandLogo }, index).then(
      (made) => {
        if (isOver || !made) return
        canvas.current?.getContext('bitmaprenderer')?.transferFromImageBitmap(made)
        setFailed(false)
      },
      () => !isOver && setFailed(true),
    )
    return () => void (isOver = true)
  }, [shown, isSingle, brandLogo, index])
  const words = draft.slides[index]?.text
  const label = t('pictures.number', 'Image {{number}}', { number: index + 1 })
  return (
    <>
      <canvas ref={canvas} width={1080} height={1080} className="aspect-square w-full rounded-lg bg-muted">
        {words ? `${label}${colon()}${words}` : label}
      </canvas>
      {hasFailed && (
        <p role="alert" className="absolute inset-x-4 bottom-4 rounded-md bg-popover p-3 text-sm shadow-md">
          {t('pictures.notShown', 'This image can’t be shown. Take another one.')}
        </p>
      )}
    </>
  )
}
