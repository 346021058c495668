import type { CanvasElement } from '~/shared/drawing/page/element'
import { pageBox } from '~/shared/drawing/page/elementGeometry'
import { classes } from '~/shared/ui/classes'

const [width, height, shown, smallest] = [48, 36, 20, 2]

const ownColor = ({ type, fill }: CanvasElement) =>
  (type === 'rectangle' || type === 'circle') && typeof fill === 'string' && fill.startsWith('#') ? fill : undefined

function colorClass(element: CanvasElement): string | undefined {
  if (ownColor(element)) return undefined
  if (element.type === 'text') return 'bg-primary/30'
  return element.type === 'image' ? 'bg-accent' : 'bg-muted-foreground/30'
}

type Props = { elements: CanvasElement[]; canvasWidth?: number; canvasHeight?: number; isCurrent?: boolean }

/** A page as a few blocks: enough to find a state again, and drawn at once however much lies on it. */
export function MiniCanvasPreview({ elements, canvasWidth = 800, canvasHeight = 600, isCurrent = false }: Props) {
  const scale = Math.min(width / canvasWidth, height / canvasHeight)
  const byId = new Map(elements.map((element) => [element.id, element]))
  // A group is nothing that one sees.
  const seen = elements.filter(({ type }) => type !== 'group')
  return (
    <span
      aria-hidden
      className={classes(
        'relative block shrink-0 overflow-hidden rounded-xs bg-white ring-1',
        isCurrent ? 'ring-primary' : 'ring-foreground/15',
      )}
      style={{ width, height }}
    >
      {seen.slice(0, shown).map((element) => {
        const box = pageBox(element, (id) => byId.get(id))
        return (
          <span
            key={element.id}
            className={classes(
              'absolute',
              element.type === 'circle' ? 'rounded-full' : 'rounded-[1px]',
              colorClass(element),
            )}
            style={{
              left: box.x * scale,
              top: box.y * scale,
              width: Math.max(smallest, box.width * scale),
              height: Math.max(smallest, box.height * scale),
              opacity: element.visible === false ? 0.3 : 0.8,
              backgroundColor: ownColor(element),
            }}
          />
        )
      })}
      {seen.length > shown && (
        <span className="on-ink absolute end-0 bottom-0 rounded-ss-xs px-0.5 text-2xs leading-none">
          +{seen.length - shown}
        </span>
      )}
    </span>
  )
}
