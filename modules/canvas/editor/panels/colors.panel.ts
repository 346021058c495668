import { Palette } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'colors',
  order: 24,
  icon: Palette,
  label: text('editor:panels.colors', 'Colors'),
  load: () => import('./ColorsPanel').then((file) => file.ColorsPanel),
})
