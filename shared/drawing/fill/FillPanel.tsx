import { Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type FillStop, fillToCss, type FillValue, withFillType } from '~/shared/drawing/paint/fillValue'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { readColor } from '~/packages/core/brand/readColor'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { NumberField } from '~/shared/ui/NumberField'
import { FillSwatches } from './FillSwatches'
import { FillTypeSelector } from './FillTypeSelector'

const ColorPanel = lazyPart(() => import('~/shared/ui/ColorPanel').then((file) => file.ColorPanel))

type Props = {
  value: FillValue
  onChange: (fill: FillValue) => void
  /** Once a change is finished: for editors, which keep a history. */
  onCommit?: () => void
  /** The colours that the work has already. */
  used?: string[]
  /** Before those of the brand. */
  isUsedFirst?: boolean
  disableGradient?: boolean
}

/** All of a fill in one place: its type, its colours, and those of the brand. */
export function FillPanel({ value, onChange, onCommit, used, isUsedFirst, disableGradient }: Props) {
  const { t } = useTranslation('editor')
  const workspaceId = useWorkspaceId()
  const [chosen, setChosen] = useState(0)
  const { type, color, stops = [], angle = 0 } = value
  const at = Math.min(chosen, Math.max(0, stops.length - 1))
  const shown = type === 'solid' ? color : stops[at]?.color
  /** What is chosen with one press is finished at once. */
  const set = (fill: FillValue) => {
    onChange(fill)
    onCommit?.()
  }
  const paint = (next: string) => {
    if (type === 'solid') return onChange({ type, color: next })
    onChange({
      ...value,
      stops: stops.map((stop, place): FillStop => (place === at ? { ...stop, color: next } : stop)),
    })
  }
  return (
    <div className="grid w-60 gap-3 select-none">
      {!disableGradient && <FillTypeSelector value={type} onChange={(next) => set(withFillType(value, next))} />}
      {type !== 'solid' && (
        <div className="grid gap-2">
          <div className="h-6 rounded-md ring-1 ring-foreground/15" style={{ background: fillToCss(value) }} />
          <div className="flex items-center gap-2">
            {stops.map((stop, place) => (
              <button
                // oxlint-disable-next-line react/no-array-index-key -- the place is all that tells them apart
                key={place}
                type="button"
                aria-label={t('fill.stop', 'Color {{number}}', { number: place + 1 })}
                aria-pressed={place === at}
                onClick={() => setChosen(place)}
                style={{ background: stop.color }}
                className="touch-target relative size-6 rounded-full ring-1 ring-foreground/15 aria-pressed:ring-2 aria-pressed:ring-primary aria-pressed:ring-offset-2 aria-pressed:ring-offset-popover"
              />
            ))}
            {(type === 'linear' || type === 'conic') && (
              <div className="ms-auto w-20">
                <NumberField
                  inset
                  hideLabel
                  label={t('fill.angle', 'Angle')}
                  unit="°"
                  decimals={0}
                  value={angle}
                  onChange={(next) => next !== null && onChange({ ...value, angle: next })}
                  onCommit={onCommit}
                />
              </div>
            )}
          </div>
        </div>
      )}
      <Suspense fallback={<div className="h-60 w-60 animate-skeleton rounded-md bg-muted" />}>
        <ColorPanel value={readColor(shown ?? '') ?? '#ffffff'} onChange={paint} onCommit={onCommit} />
      </Suspense>
      <FillSwatches
        workspaceId={workspaceId}
        value={type === 'solid' ? readColor(color ?? '') : undefined}
        used={used}
        isUsedFirst={isUsedFirst}
        disableGradient={disableGradient}
        onPick={(fill) => {
          if (fill.type === 'solid' && fill.color) paint(fill.color)
          else onChange(fill)
          onCommit?.()
        }}
      />
    </div>
  )
}
