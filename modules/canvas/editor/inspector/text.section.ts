import { inspectorSection } from './inspectorSections'
import { fitsKinds } from './sectionKinds'

export default inspectorSection({
  order: 30,
  of: 'elements',
  isBasic: true,
  on: 'everything',
  fits: fitsKinds('text'),
  load: () => import('./TextSection').then((file) => file.TextSection),
})
