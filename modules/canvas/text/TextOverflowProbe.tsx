import { useLayoutEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { curveLength } from '~/shared/drawing/elements/text/fittedText'
import type { CanvasElement } from '~/shared/drawing/page/element'

const tolerance = 2

/** Whether words lie beyond the end of the curve, where they run straight on. */
function runsBeyondCurve(root: HTMLElement, element: CanvasElement): boolean {
  const line = root.querySelector('svg > text')
  return line instanceof SVGTextElement && line.getComputedTextLength() > curveLength(element) + tolerance
}

type Props = { view: StageView; element: CanvasElement; isWriting: boolean }

/** A small mark at the lower edge of a text whose words no longer fit its fixed height, or its curve. */
export function TextOverflowProbe({ view, element, isWriting }: Props) {
  const { t } = useTranslation('editor')
  const mark = useRef<HTMLOutputElement>(null)
  const [isTooLong, setTooLong] = useState(false)
  const { height = 0, width = 0 } = element
  useLayoutEffect(() => {
    const root = mark.current?.parentElement?.querySelector<HTMLElement>('[data-rich-text-root]')
    setTooLong(!!root && (element.textPath ? runsBeyondCurve(root, element) : root.offsetHeight > height + tolerance))
  }, [element, height, isWriting])
  // Of the same size however far away the page is seen, and beside the handles.
  const size = 16 / view.design.camera.zoom
  return (
    <output
      ref={mark}
      hidden={!isTooLong}
      aria-label={t('text.tooLong', 'The text does not fit')}
      title={t('text.tooLong', 'The text does not fit')}
      style={{
        width: size,
        height: size,
        fontSize: size * 0.9,
        lineHeight: `${size}px`,
        top: height - size / 2,
        left: width * 0.75,
      }}
      className="absolute rounded-xs bg-amber text-center font-semibold text-frame"
    >
      +
    </output>
  )
}
