/*
 * Embeds the kind "sheet", with an editor that is imported on demand.
 */
import { embeddedEditor } from '~/modules/create/services/embed/embeddedEditor'

export default embeddedEditor({
  kinds: ['sheet'],
  editor: () => import('./embed/EmbeddedSheet').then((file) => file.EmbeddedSheet),
})
