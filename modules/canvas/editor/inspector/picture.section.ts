import { inspectorSection } from './inspectorSections'
import { fitsKinds } from './sectionKinds'

const arePictures = fitsKinds('picture')

export default inspectorSection({
  order: 31,
  of: 'elements',
  isBasic: true,
  fits: (elements) => elements.length === 1 && arePictures(elements),
  load: () => import('./PictureSection').then((file) => file.PictureSection),
})
