import { inspectorSection } from './inspectorSections'

export default inspectorSection({
  order: 5,
  of: 'elements',
  on: 'whiteboard',
  load: () => import('~/modules/canvas/whiteboard/WhiteboardSection').then((file) => file.WhiteboardSection),
})
