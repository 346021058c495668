import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 31,
  of: 'elements',
  isBasic: true,
  fits: (elements) => elements.length === 1 && elements[0]?.type === 'video',
  load: () => import('./VideoSection').then((file) => file.VideoSection),
})
