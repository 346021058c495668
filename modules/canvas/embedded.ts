import { embeddedEditor } from '~/modules/create/services/embed/embeddedEditor'

export default embeddedEditor({
  kinds: ['design', 'whiteboard', 'presentation'],
  editor: () => import('./entry/EmbeddedDesign').then((file) => file.EmbeddedDesign),
})
