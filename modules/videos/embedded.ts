import { embeddedEditor } from '~/modules/create/services/embed/embeddedEditor'

export default embeddedEditor({
  kinds: ['video'],
  isOnlyRead: true,
  editor: () => import('./sharing/EmbeddedFilm').then((file) => file.EmbeddedFilm),
})
