import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 60,
  of: 'elements',
  load: () => import('./ExportSection').then((file) => file.ExportSection),
})
