import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 11,
  of: 'elements',
  fits: (elements) => elements.every(({ parentId }) => parentId),
  load: () => import('./ChildResizingSection').then((file) => file.ChildResizingSection),
})
