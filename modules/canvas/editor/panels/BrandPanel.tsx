import { BadgePlus, PaintRoller } from 'lucide-react'
import { useState } from 'react'
import { ApplyBrandDialog } from '~/modules/canvas/brand/ApplyBrandDialog'
import { insertBrandLogo } from '~/modules/canvas/brand/insertBrandLogo'
import { useKitLogos } from '~/modules/canvas/brand/useBrandToWear'
import { useCanvasEditor, useSelectedElements } from '~/modules/canvas/editor/CanvasEditorContext'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import { DesignValues } from '~/modules/canvas/values/DesignValues'
import { signInAddress } from '~/packages/core/identity/signInAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AssetSignInGate } from '~/shared/drawing/panels/AssetSignInGate'
import { BrandPanel as SharedBrandPanel } from '~/shared/drawing/panels/BrandPanel'
import { LocalBrandKits } from '~/shared/drawing/panels/LocalBrandKits'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { useOtherSources } from './useOtherSources'

/** What the brand does for the whole design. */
function WholeBrand() {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { kit, logos = [] } = useKitLogos()
  const [isApplying, setApplying] = useState(false)
  if (!kit) return null
  return (
    <div className="flex shrink-0 flex-wrap gap-2 px-4 pb-3">
      <Button size="sm" variant="soft" icon={PaintRoller} onClick={() => setApplying(true)}>
        {t('brand.apply', 'Apply brand')}
      </Button>
      {logos.length > 0 && (
        <Button
          size="sm"
          variant="soft"
          icon={BadgePlus}
          loading={false}
          onClick={() => insertBrandLogo(editor, logos)}
        >
          {t('brand.addLogo', 'Add logo')}
        </Button>
      )}
      {isApplying && <ApplyBrandDialog onClose={() => setApplying(false)} />}
    </div>
  )
}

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
      {!design.isReadOnly && <WholeBrand />}
      <SharedBrandPanel
        isClosed={!canUse('workspace')}
        others={others}
        belowColors={!design.isReadOnly && <DesignValues />}
        colorHint={areTexts ? t('brand.textColor', 'Text color: press one for the chosen text') : undefined}
      />
    </DesignAdapter>
  )
}
