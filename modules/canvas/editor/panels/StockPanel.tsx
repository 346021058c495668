import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import { StockPanel as SharedStockPanel } from '~/shared/drawing/panels/StockPanel'

export function StockPanel() {
  const { effectiveWorkspaceId, designId } = useCanvasEditor()
  return (
    <DesignAdapter>
      <SharedStockPanel workspaceId={effectiveWorkspaceId} designId={designId} />
    </DesignAdapter>
  )
}
