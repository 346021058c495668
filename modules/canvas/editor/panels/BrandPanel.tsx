import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import { signInAddress } from '~/packages/core/identity/signInAddress'
import { AssetSignInGate } from '~/shared/drawing/panels/AssetSignInGate'
import { BrandPanel as SharedBrandPanel } from '~/shared/drawing/panels/BrandPanel'
import { useObservable } from '~/shared/editor/observable'
import { useOtherSources } from './useOtherSources'

export function BrandPanel() {
  const { design, designId, hasAccount } = useCanvasEditor()
  const { canUse } = useObservable(design.permissions)
  const others = useOtherSources('brand')
  if (!hasAccount) {
    const there = { pathname: '/create/editor', search: `?design=${designId}&panel=brand` }
    return <AssetSignInGate href={signInAddress(there)} />
  }
  return (
    <DesignAdapter>
      <SharedBrandPanel isClosed={!canUse('workspace')} others={others} />
    </DesignAdapter>
  )
}
