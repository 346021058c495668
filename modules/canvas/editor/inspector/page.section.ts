import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 10,
  of: 'page',
  load: () => import('./PageSection').then((file) => file.PageSection),
})
