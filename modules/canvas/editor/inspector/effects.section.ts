import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 50,
  of: 'elements',
  load: () => import('./EffectsSection').then((file) => file.EffectsSection),
})
