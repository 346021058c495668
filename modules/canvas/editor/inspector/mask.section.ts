import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 20,
  of: 'elements',
  load: () => import('./MaskSection').then((file) => file.MaskSection),
})
