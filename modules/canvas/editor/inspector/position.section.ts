import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 10,
  of: 'elements',
  on: 'everything',
  // Connectors lie where their ends are.
  fits: (elements) => elements.some(({ type }) => type !== 'connector'),
  load: () => import('./PositionSection').then((file) => file.PositionSection),
})
