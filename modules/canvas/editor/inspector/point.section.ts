import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 10,
  of: 'point',
  load: () => import('./PointSection').then((file) => file.PointSection),
})
