/*
 * Describes the transitions panel, placed by its order between elements at 30 and captions at 45.
 */
import { Blend } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'transitions',
  order: 40,
  icon: Blend,
  label: text('videos:panels.transitions', 'Transitions'),
  load: () => import('./TransitionsPanel').then((file) => file.TransitionsPanel),
})
