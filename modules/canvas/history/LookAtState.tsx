import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { LookDialog } from '~/modules/create/services/versions/LookDialog'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { framedPage } from '~/shared/drawing/page/framedPage'
import { WholePage } from '~/shared/drawing/page/WholePage'
import type { DesignState } from './designStates'
import { useDesignVersions } from './designVersions'

function FormerLook({ page, place, count }: { page: DesignPage; place: number; count: number }) {
  const shown = framedPage(page)
  return (
    <div
      className="mx-auto overflow-hidden rounded-sm ring-1 ring-foreground/10"
      style={{ width: `min(100%, ${(60 * shown.width) / shown.height}dvh)` }}
    >
      <WholePage page={shown} number={{ slideIndex: place, slideCount: count }} />
    </div>
  )
}

type Props = { state: DesignState; name: string; onClose: () => void; onRestore?: () => void }

/** An earlier state of the design as it looked. The open one stays as it is. */
export function LookAtState({ state, ...dialog }: Props) {
  const { designId } = useCanvasEditor()
  const versions = useDesignVersions()
  const read = async () => {
    const pages = state.step?.pages ?? (versions && !state.step ? await versions.read(state.version) : [])
    return pages.map((page, place) => ({
      id: page.id,
      name: page.name,
      draw: () => <FormerLook page={page} place={place} count={pages.length} />,
    }))
  }
  const key = state.step ? `${state.step.count} ${state.timestamp}` : state.version.version_number
  return <LookDialog {...dialog} queryKey={['design-state', designId, key]} read={read} pageId={state.step?.page?.id} />
}
