/*
 * Declares the outline panel, with a lower order than find and style, and imports its component
 * only when load runs.
 */
import { ListTree } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'outline',
  order: 10,
  icon: ListTree,
  label: text('editor:outline.title', 'Outline'),
  forViewers: true,
  load: () => import('./OutlinePanel').then((file) => file.OutlinePanel),
})
