import { Files } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'pages',
  order: 42,
  icon: Files,
  label: text('editor:panels.pages', 'Pages'),
  forViewers: true,
  load: () => import('./PagesPanel').then((file) => file.PagesPanel),
})
