import { inspectorSection } from './inspectorSections'
import { fitsKinds } from './sectionKinds'

export default inspectorSection({
  order: 44,
  of: 'elements',
  fits: fitsKinds('stroke'),
  load: () => import('./StrokeSection').then((file) => file.StrokeSection),
})
