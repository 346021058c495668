import { embeddedEditor } from '~/modules/create/services/embed/embeddedEditor'

export default embeddedEditor({
  kinds: ['photo'],
  editor: () => import('./export/EmbeddedPhoto').then((file) => file.EmbeddedPhoto),
})
