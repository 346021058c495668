import { inspectorSection } from './inspectorSections'
import { fitsKinds } from './sectionKinds'

const areCodes = fitsKinds('qrCode')

export default inspectorSection({
  order: 32,
  of: 'elements',
  isBasic: true,
  fits: (elements) => elements.length === 1 && areCodes(elements),
  load: () => import('./QrCodeSection').then((file) => file.QrCodeSection),
})
