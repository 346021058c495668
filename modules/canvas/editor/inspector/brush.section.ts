import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 10,
  of: 'line',
  isBasic: true,
  load: () => import('./BrushSection').then((file) => file.BrushSection),
})
