import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import { BrandPanel as SharedBrandPanel } from '~/shared/drawing/panels/BrandPanel'

export function BrandPanel() {
  return (
    <DesignAdapter>
      <SharedBrandPanel />
    </DesignAdapter>
  )
}
