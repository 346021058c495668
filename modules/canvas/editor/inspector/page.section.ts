import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 10,
  of: 'page',
  isBasic: true,
  load: () => import('./PageSection').then((file) => file.PageSection),
})
