import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import { BrandPanel as SharedBrandPanel } from '~/modules/create/services/panels/BrandPanel'

export function BrandPanel() {
  return (
    <DesignAdapter>
      <SharedBrandPanel />
    </DesignAdapter>
  )
}
