import { isShape } from '~/modules/canvas/document/shapePath'
import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 15,
  of: 'elements',
  fits: (elements) => elements.length > 1 && elements.some(isShape),
  load: () => import('./CombineSection').then((file) => file.CombineSection),
})
