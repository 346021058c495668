/*
 * Declares the find panel as a default export for the folder's glob, and imports its component
 * only when load runs.
 */
import { TextSearch } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'find',
  order: 20,
  icon: TextSearch,
  label: text('editor:ribbon.findReplace', 'Find & Replace'),
  forViewers: true,
  load: () => import('./FindPanel').then((file) => file.FindPanel),
})
