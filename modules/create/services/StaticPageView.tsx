import type { PageBackground } from '~/modules/create/canvas/document/design'
import type { CanvasElement } from '~/modules/create/canvas/document/element'
import { membersByContainer } from '~/modules/create/canvas/document/elementTree'
import { boxStyleOf } from '~/modules/create/canvas/elements/boxStyleOf'
import { ElementDrawing, type ResolveStorageUrl } from '~/modules/create/canvas/elements/ElementDrawing'
import { PageBackgroundView } from '~/modules/create/canvas/page/PageBackgroundView'

type ElementsProps = {
  container: string
  members: Map<string, CanvasElement[]>
  resolveStorageUrl?: ResolveStorageUrl
}

function Elements({ container, members, resolveStorageUrl }: ElementsProps) {
  return members.get(container)?.map((element) =>
    element.visible === false ? null : (
      <div key={element.id} data-element-id={element.id} style={boxStyleOf(element)}>
        <ElementDrawing element={element} resolveStorageUrl={resolveStorageUrl} />
        <Elements container={element.id} members={members} resolveStorageUrl={resolveStorageUrl} />
      </div>
    ),
  )
}

type Props = {
  elements: CanvasElement[]
  canvasWidth: number
  canvasHeight: number
  background?: PageBackground
  resolveStorageUrl?: ResolveStorageUrl
}

/** One page of a design, to look at only. It is as wide as its place and keeps the page's proportions. */
export function StaticPageView({ elements, canvasWidth, canvasHeight, background, resolveStorageUrl }: Props) {
  // The quotient of two lengths, which CSS gives by way of an angle: the page fits at once, and nothing is measured.
  const scale = `scale(tan(atan2(100cqw, ${canvasWidth}px)))`
  return (
    <div
      className="pointer-events-none relative isolate w-full overflow-hidden select-none [container-type:inline-size]"
      style={{ aspectRatio: `${canvasWidth} / ${canvasHeight}` }}
    >
      <div
        className="absolute top-0 left-0 origin-top-left overflow-hidden text-left [direction:ltr]"
        style={{ width: canvasWidth, height: canvasHeight, transform: scale }}
      >
        <PageBackgroundView background={background} resolveStorageUrl={resolveStorageUrl} />
        <Elements container="" members={membersByContainer(elements)} resolveStorageUrl={resolveStorageUrl} />
      </div>
    </div>
  )
}
