import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import { SourceGate } from './SourceGate'
import { StockPanel as SharedStockPanel } from '~/shared/drawing/panels/StockPanel'

export function StockPanel() {
  const { effectiveWorkspaceId, designId } = useCanvasEditor()
  return (
    <DesignAdapter>
      <SourceGate source="stock_image">
        <SharedStockPanel workspaceId={effectiveWorkspaceId} designId={designId} />
      </SourceGate>
    </DesignAdapter>
  )
}
