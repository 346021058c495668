import { embeddedEditor } from '~/modules/create/services/embed/embeddedEditor'

export default embeddedEditor({
  kinds: ['newsletter', 'email'],
  editor: () => import('./embed/EmbeddedNewsletter').then((file) => file.EmbeddedNewsletter),
})
