import { embeddedEditor } from '~/modules/create/services/embed/embeddedEditor'

export default embeddedEditor({
  kinds: ['document', 'doc'],
  isOnlyRead: true,
  editor: () => import('./visitors/EmbeddedDocument').then((file) => file.EmbeddedDocument),
})
