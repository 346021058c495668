import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 10,
  of: 'line',
  load: () => import('./BrushSection').then((file) => file.BrushSection),
})
