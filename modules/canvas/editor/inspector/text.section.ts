import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 30,
  of: 'elements',
  fits: (elements) => elements.every(({ type }) => type === 'text'),
  load: () => import('./TextSection').then((file) => file.TextSection),
})
