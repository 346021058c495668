import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 12,
  of: 'elements',
  fits: (elements) => elements.length > 1 || elements[0]?.type === 'frame',
  load: () => import('./AutoLayoutSection').then((file) => file.AutoLayoutSection),
})
