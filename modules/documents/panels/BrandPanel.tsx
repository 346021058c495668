import { BrandPanel as BrandColors } from '~/modules/create/services/panels/BrandPanel'
import { DocumentAdapter } from '~/modules/documents/aside/DocumentAdapter'

export function BrandPanel() {
  return (
    <DocumentAdapter>
      <BrandColors />
    </DocumentAdapter>
  )
}
