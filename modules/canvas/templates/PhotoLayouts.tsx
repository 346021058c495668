import { useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type PhotoLayout, photoLayouts, slotsOn } from './templatePages'

const side = 44
/** At this size the usual gap would not be seen. */
const [drawnSide, gapShare] = [440, 0.07]

/** Ways to arrange photos on the open page, in its proportions. */
export function PhotoLayouts({ onChoose }: { onChoose: (layout: PhotoLayout) => void }) {
  const { t } = useTranslation('editor')
  const { canvasWidth, canvasHeight } = useCanvasEditorState()
  const scale = drawnSide / Math.max(canvasWidth, canvasHeight, 1)
  const size = { width: Math.max(120, canvasWidth * scale), height: Math.max(120, canvasHeight * scale) }
  return (
    <div className="grid grid-cols-[repeat(auto-fill,minmax(56px,1fr))] gap-1">
      {photoLayouts.map((layout) => {
        const name = t('photoGrid.of', '{{count}} photos', { count: layout.slots.length })
        return (
          <button
            key={layout.id}
            type="button"
            title={name}
            aria-label={name}
            onClick={() => onChoose(layout)}
            className="group flex aspect-square items-center justify-center rounded-md hover:bg-hover"
          >
            <svg
              viewBox={`0 0 ${size.width} ${size.height}`}
              width={side}
              height={side}
              aria-hidden="true"
              className="text-muted-foreground group-hover:text-foreground"
            >
              {slotsOn(size, layout, gapShare).map((slot) => (
                <rect key={`${slot.x} ${slot.y}`} {...slot} rx={10} fill="currentColor" opacity={0.55} />
              ))}
            </svg>
          </button>
        )
      })}
    </div>
  )
}
