import { embeddedEditor } from '~/modules/create/services/embed/embeddedEditor'

export default embeddedEditor({
  kinds: ['photo'],
  isOnlyRead: true,
  editor: () => import('./export/EmbeddedPhoto').then((file) => file.EmbeddedPhoto),
})
