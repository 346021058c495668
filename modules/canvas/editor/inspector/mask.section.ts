import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 55,
  of: 'elements',
  load: () => import('./MaskSection').then((file) => file.MaskSection),
})
