import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import { StockPanel as SharedStockPanel } from '~/shared/drawing/panels/StockPanel'
import { useOtherSources } from './useOtherSources'

export function StockPanel() {
  const { effectiveWorkspaceId, designId } = useCanvasEditor()
  const others = useOtherSources('stock')
  return (
    <DesignAdapter>
      <SharedStockPanel workspaceId={effectiveWorkspaceId} designId={designId} others={others} />
    </DesignAdapter>
  )
}
