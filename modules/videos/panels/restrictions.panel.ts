/*
 * Describes the panel labelled Permissions, known in code as 'restrictions'; its component is
 * imported from the restrictions folder on load.
 */
import { Lock } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

/** There for templates alone. */
export default editorPanel({
  id: 'restrictions',
  order: 70,
  icon: Lock,
  label: text('videos:panels.restrictions', 'Permissions'),
  load: () => import('~/modules/videos/restrictions/RestrictionsPanel').then((file) => file.RestrictionsPanel),
})
