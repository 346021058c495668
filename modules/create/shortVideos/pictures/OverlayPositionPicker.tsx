import { Move } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Tooltip } from '~/shared/ui/Tooltip'
import { overlayPositions, positionNames, type OverlayPosition } from './overlay'

type Props = { position: OverlayPosition; onChange: (position: OverlayPosition) => void }

/** Puts the text of a picture into one of nine places. */
export function OverlayPositionPicker({ position, onChange }: Props) {
  const { t } = useTranslation('glinto')
  const [isOpen, setOpen] = useState(false)
  if (!isOpen)
    return (
      <button
        type="button"
        onClick={() => setOpen(true)}
        className="on-ink touch-target relative inline-flex h-8 items-center gap-1.5 rounded-full px-3 text-sm font-medium shadow-md"
      >
        <Move size={14} aria-hidden />
        {t('carouselAssembly.move', 'Move')}
      </button>
    )
  return (
    <fieldset
      aria-label={t('carouselAssembly.move', 'Move')}
      className="on-ink grid animate-pop grid-cols-3 gap-1 rounded-lg p-1.5 shadow-md"
    >
      {overlayPositions.map((one) => {
        const { key, english } = positionNames[one]
        const name = t(key, english)
        return (
          <Tooltip key={one} text={name}>
            <button
              type="button"
              aria-label={name}
              aria-pressed={one === position}
              // Keys go on from the place where the text is.
              autoFocus={one === position}
              onClick={() => {
                onChange(one)
                setOpen(false)
              }}
              className={classes(
                'size-8 rounded-sm border',
                one === position ? 'border-primary bg-primary' : 'bg-hover hover:bg-pressed',
              )}
            />
          </Tooltip>
        )
      })}
    </fieldset>
  )
}
