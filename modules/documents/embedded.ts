import { embeddedEditor } from '~/modules/create/services/embed/embeddedEditor'

export default embeddedEditor({
  kinds: ['document', 'doc'],
  editor: () => import('./visitors/EmbeddedDocument').then((file) => file.EmbeddedDocument),
})
