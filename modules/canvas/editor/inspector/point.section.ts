import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 10,
  of: 'point',
  isBasic: true,
  load: () => import('./PointSection').then((file) => file.PointSection),
})
