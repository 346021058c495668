/*
 * Describes the elements panel, placed by its order between text at 20 and transitions at 40.
 */
import { Shapes } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'elements',
  order: 30,
  icon: Shapes,
  label: text('videos:panels.elements', 'Elements'),
  load: () => import('./ElementsPanel').then((file) => file.ElementsPanel),
})
