/*
 * Offers the website editor for embedding and imports its code only on demand.
 */
import { embeddedEditor } from '~/modules/create/services/embed/embeddedEditor'

export default embeddedEditor({
  kinds: ['website'],
  editor: () => import('./embed/EmbeddedWebsite').then((file) => file.EmbeddedWebsite),
})
