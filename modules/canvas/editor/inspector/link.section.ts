import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 58,
  of: 'elements',
  load: () => import('./LinkSection').then((file) => file.LinkSection),
})
