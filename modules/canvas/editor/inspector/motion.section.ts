import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 10,
  of: 'motion',
  load: () => import('./MotionSection').then((file) => file.MotionSection),
})
