import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 5,
  of: 'elements',
  isBasic: true,
  on: 'whiteboard',
  load: () => import('~/modules/canvas/whiteboard/WhiteboardSection').then((file) => file.WhiteboardSection),
})
