import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 10,
  of: 'elements',
  on: 'everything',
  load: () => import('./PositionSection').then((file) => file.PositionSection),
})
