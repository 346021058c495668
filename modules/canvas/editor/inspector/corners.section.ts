import { inspectorSection } from './inspectorSections'
import { fitsKinds } from './sectionKinds'

export default inspectorSection({
  order: 46,
  of: 'elements',
  fits: fitsKinds('corners'),
  load: () => import('./CornersSection').then((file) => file.CornersSection),
})
