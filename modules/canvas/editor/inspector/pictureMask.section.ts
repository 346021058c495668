import { inspectorSection } from './inspectorSections'
import { fitsKinds } from './sectionKinds'

export default inspectorSection({
  order: 54,
  of: 'elements',
  fits: fitsKinds('picture'),
  load: () => import('./PictureMaskSection').then((file) => file.PictureMaskSection),
})
