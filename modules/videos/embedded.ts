import { embeddedEditor } from '~/modules/create/services/embed/embeddedEditor'

export default embeddedEditor({
  kinds: ['video'],
  editor: () => import('./sharing/EmbeddedFilm').then((file) => file.EmbeddedFilm),
})
