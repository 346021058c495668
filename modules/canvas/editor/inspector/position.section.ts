import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 10,
  of: 'elements',
  load: () => import('./PositionSection').then((file) => file.PositionSection),
})
