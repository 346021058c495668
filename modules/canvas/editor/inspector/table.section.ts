import { inspectorSection } from './inspectorSections'
import { fitsKinds } from './sectionKinds'

export default inspectorSection({
  order: 33,
  of: 'elements',
  isBasic: true,
  fits: fitsKinds('table'),
  load: () => import('./TableSection').then((file) => file.TableSection),
})
