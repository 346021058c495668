import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SliderTrack } from '~/shared/ui/SliderTrack'

type Props = { value: number; onCommit: (angle: number) => void }

/** Turns a gradient. While somebody drags, only what they do counts. */
export function GradientAngleSlider({ value, onCommit }: Props) {
  const { t } = useTranslation('brand')
  const [dragged, setDragged] = useState<number>()
  const shown = dragged ?? value
  const label = t('colorCard.angle', 'Angle: {{value}}°', { value: shown })
  return (
    <div>
      <span className="mb-1.5 block text-xs text-muted-foreground">{label}</span>
      <SliderTrack
        label={label}
        max={360}
        value={shown}
        onChange={setDragged}
        onCommit={(angle) => {
          setDragged(undefined)
          // No angle is drawn like 90°, a whole turn as what it is.
          onCommit(angle || 360)
        }}
      />
    </div>
  )
}
