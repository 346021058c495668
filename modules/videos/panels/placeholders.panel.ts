/*
 * Describes the placeholders panel, which reads the placeholders of a workspace and is marked with
 * isOfWorkspace accordingly.
 */
import { Braces } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'placeholders',
  order: 60,
  icon: Braces,
  label: text('videos:panels.placeholders', 'Placeholders'),
  isOfWorkspace: true,
  load: () => import('./PlaceholdersPanel').then((file) => file.PlaceholdersPanel),
})
