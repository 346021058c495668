import { pageBox } from '~/shared/drawing/page/elementGeometry'
import { framedPage } from '~/shared/drawing/page/framedPage'
import { WholePage } from '~/shared/drawing/page/WholePage'
import type { FilledIn } from './filledTemplate'
import { useFittedPage } from './useFittedPage'

type Props = {
  filled: FilledIn
  /** The elements that the field fills in which somebody types. */
  marked: string[]
}

/** One page as it will be made, as large as its place allows. */
export function FilledPage({ filled, marked }: Props) {
  const shown = framedPage(useFittedPage(filled))
  const { width, height, elements } = shown
  const byId = new Map(elements.map((element) => [element.id, element]))
  const boxes = marked.flatMap((id) => {
    const element = byId.get(id)
    return element ? [{ id, ...pageBox(element, (one) => byId.get(one)) }] : []
  })
  const part = (length: number, whole: number) => `${(100 * length) / whole}%`
  return (
    <div className="flex size-full items-center justify-center [container-type:size]">
      <div
        style={{ width: `min(100cqw, ${(100 * width) / height}cqh, ${Math.max(width, 480)}px)` }}
        className="relative shadow-md"
      >
        <WholePage page={shown} />
        {boxes.map((box) => (
          <span
            key={box.id}
            aria-hidden
            style={{
              insetBlockStart: part(box.y, height),
              // Pages are drawn from the left, whatever the language around them.
              left: part(box.x, width),
              width: part(box.width, width),
              height: part(box.height, height),
            }}
            className="pointer-events-none absolute rounded-xs outline-2 outline-offset-4 outline-primary"
          />
        ))}
      </div>
    </div>
  )
}
