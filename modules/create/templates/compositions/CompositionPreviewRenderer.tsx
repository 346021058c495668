import type { DesignPage } from '~/shared/drawing/page/designPage'
import { DrawnElements, StaticPageView } from '~/shared/drawing/page/StaticPageView'
import './composition.css'

const none = new Map<string, never>()

/** A composition as it will stand in the editor. What rises there once, such as a hint to swipe, goes on doing so here. */
export function CompositionPreviewRenderer({ page }: { page: DesignPage }) {
  const { width, height, background, elements } = page
  const rising = elements.filter(({ animation }) => animation)
  return (
    <StaticPageView
      elements={elements.filter(({ animation }) => !animation)}
      canvasWidth={width}
      canvasHeight={height}
      background={background}
    >
      {rising.length > 0 && (
        <div className="composition-rising absolute inset-0">
          <DrawnElements elements={rising} members={none} />
        </div>
      )}
    </StaticPageView>
  )
}
