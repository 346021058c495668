import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { SourceGate } from './SourceGate'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import { BrandPanel as SharedBrandPanel } from '~/shared/drawing/panels/BrandPanel'

export function BrandPanel() {
  const { canUse } = useObservable(useCanvasEditor().design.permissions)
  const closed = canUse('workspace') ? undefined : <SourceGate source="workspace">{null}</SourceGate>
  return (
    <DesignAdapter>
      <SharedBrandPanel picturesClosed={closed} />
    </DesignAdapter>
  )
}
