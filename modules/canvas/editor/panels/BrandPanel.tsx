import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import { signInAddress } from '~/packages/core/identity/signInAddress'
import { AssetSignInGate } from '~/shared/drawing/panels/AssetSignInGate'
import { BrandPanel as SharedBrandPanel } from '~/shared/drawing/panels/BrandPanel'
import { LocalBrandKits } from '~/shared/drawing/panels/LocalBrandKits'
import { useObservable } from '~/shared/editor/observable'
import { useOtherSources } from './useOtherSources'

export function BrandPanel() {
  const { design, designId, hasAccount } = useCanvasEditor()
  const { canUse } = useObservable(design.permissions)
  const others = useOtherSources('brand')
  if (!hasAccount) {
    const there = { pathname: '/create/editor', search: `?design=${designId}&panel=brand` }
    return (
      <DesignAdapter>
        <div className="min-h-0 flex-1 overflow-y-auto">
          <LocalBrandKits />
          <AssetSignInGate href={signInAddress(there)} />
        </div>
      </DesignAdapter>
    )
  }
  return (
    <DesignAdapter>
      <SharedBrandPanel isClosed={!canUse('workspace')} others={others} />
    </DesignAdapter>
  )
}
