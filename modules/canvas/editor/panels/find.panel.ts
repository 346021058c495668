import { Search } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'find',
  order: 50,
  icon: Search,
  label: text('editor:panels.find', 'Find'),
  forViewers: true,
  load: () => import('./FindPanel').then((file) => file.FindPanel),
})
