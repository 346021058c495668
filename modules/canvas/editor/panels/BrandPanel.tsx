import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import { AssetSignInGate } from '~/shared/drawing/panels/AssetSignInGate'
import { BrandPanel as SharedBrandPanel } from '~/shared/drawing/panels/BrandPanel'
import { useObservable } from '~/shared/editor/observable'
import { useOtherSources } from './useOtherSources'

export function BrandPanel() {
  const { design, hasAccount } = useCanvasEditor()
  const { canUse } = useObservable(design.permissions)
  const others = useOtherSources('brand')
  if (!hasAccount) return <AssetSignInGate />
  return (
    <DesignAdapter>
      <SharedBrandPanel isClosed={!canUse('workspace')} others={others} />
    </DesignAdapter>
  )
}
