/*
 * Describes the text panel, placed by its order between media at 10 and elements at 30.
 */
import { Type } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'text',
  order: 20,
  icon: Type,
  label: text('videos:panels.text', 'Text'),
  load: () => import('./TextPanel').then((file) => file.TextPanel),
})
