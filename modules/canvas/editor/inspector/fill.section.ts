import { inspectorSection } from './inspectorSections'
import { fitsKinds } from './sectionKinds'

export default inspectorSection({
  order: 40,
  of: 'elements',
  isBasic: true,
  fits: fitsKinds('fill'),
  load: () => import('./FillSection').then((file) => file.FillSection),
})
