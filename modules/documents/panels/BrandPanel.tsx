import { BrandPanel as BrandColors } from '~/shared/drawing/panels/BrandPanel'
import { DocumentAdapter } from '~/modules/documents/aside/DocumentAdapter'

export function BrandPanel() {
  return (
    <DocumentAdapter>
      <BrandColors />
    </DocumentAdapter>
  )
}
