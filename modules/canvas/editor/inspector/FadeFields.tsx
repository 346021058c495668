import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { ElementNumber } from './ElementNumber'

/** How an element vanishes towards one side. */
export function FadeFields({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  return (
    <div className="grid grid-cols-2 gap-2">
      <ElementNumber
        label="∠"
        unit="°"
        decimals={0}
        elements={elements}
        read={({ opacityMask }) => opacityMask?.angle ?? 180}
        write={(angle, { opacityMask }) => ({ opacityMask: { ...opacityMask, angle } })}
      />
      <ElementNumber
        label={t('fade.from', 'From')}
        unit="%"
        min={0}
        max={100}
        decimals={0}
        elements={elements}
        read={({ opacityMask }) => opacityMask?.start ?? 0}
        write={(start, { opacityMask }) => ({ opacityMask: { ...opacityMask, start } })}
      />
    </div>
  )
}
