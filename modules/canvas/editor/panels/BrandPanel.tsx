import { useCanvasEditor, useSelectedElements } from '~/modules/canvas/editor/CanvasEditorContext'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import { signInAddress } from '~/packages/core/identity/signInAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AssetSignInGate } from '~/shared/drawing/panels/AssetSignInGate'
import { BrandPanel as SharedBrandPanel } from '~/shared/drawing/panels/BrandPanel'
import { LocalBrandKits } from '~/shared/drawing/panels/LocalBrandKits'
import { useObservable } from '~/shared/editor/observable'
import { useOtherSources } from './useOtherSources'

export function BrandPanel() {
  const { t } = useTranslation('editor')
  const { design, designId, hasAccount } = useCanvasEditor()
  const { canUse } = useObservable(design.permissions)
  const others = useOtherSources('brand')
  const chosen = useSelectedElements()
  const areTexts = chosen.length > 0 && chosen.every(({ type }) => type === 'text')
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
      <SharedBrandPanel
        isClosed={!canUse('workspace')}
        others={others}
        colorHint={areTexts ? t('brand.textColor', 'Text colour: press one for the chosen text') : undefined}
      />
    </DesignAdapter>
  )
}
