import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { type FillStop, fillToPaint, readFill } from '~/shared/drawing/paint/fillValue'
import { Button } from '~/shared/ui/Button'
import { ElementColor } from './ElementColor'
import { ElementNumber } from './ElementNumber'
import { sharedValue, useElementChange } from './useElementChange'

const stopsOf = ({ fill }: CanvasElement): FillStop[] => readFill(fill).stops ?? []
const withStops = ({ fill }: CanvasElement, stops: FillStop[]) => ({ fill: fillToPaint({ ...readFill(fill), stops }) })

/** The colours of a gradient from the first to the last, and where it leads. */
export function GradientFields({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const { canChange, change } = useElementChange(elements, { fill: '' })
  const turnAround = () =>
    change((element) =>
      withStops(
        element,
        stopsOf(element).map((stop) => ({ ...stop, position: 100 - stop.position })),
      ),
    )
  const count = Math.min(...elements.map((element) => stopsOf(element).length))
  const type = sharedValue(elements, ({ fill }) => readFill(fill).type)
  const nameOf = (place: number) => {
    if (place === 0) return t('fill.from', 'First color')
    return place === count - 1 ? t('fill.to', 'Last color') : t('fill.stop', 'Color {{number}}', { number: place + 1 })
  }
  return (
    <>
      {Array.from({ length: count }, (_, place) => (
        <ElementColor
          key={place}
          label={nameOf(place)}
          elements={elements}
          read={(element) => stopsOf(element)[place]?.color}
          write={(color, element) =>
            withStops(
              element,
              stopsOf(element).map((stop, at) => (at === place ? { ...stop, color } : stop)),
            )
          }
        />
      ))}
      <div className="grid grid-cols-2 gap-2">
        {(type === 'linear' || type === 'conic') && (
          <ElementNumber
            label="∠"
            unit="°"
            decimals={0}
            elements={elements}
            read={({ fill }) => readFill(fill).angle ?? 0}
            write={(angle, { fill }) => ({ fill: fillToPaint({ ...readFill(fill), angle }) })}
          />
        )}
        <Button size="sm" variant="soft" disabled={!canChange} onClick={turnAround}>
          {t('fill.turnAround', 'Swap colors')}
        </Button>
      </div>
    </>
  )
}
