import { inspectorSection } from './inspectorSections'
import { fitsKinds } from './sectionKinds'

export default inspectorSection({
  order: 54,
  of: 'elements',
  fits: fitsKinds('pictureMask'),
  load: () => import('./PictureMaskSection').then((file) => file.PictureMaskSection),
})
