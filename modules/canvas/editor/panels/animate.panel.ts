import { Clapperboard } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'animate',
  order: 44,
  icon: Clapperboard,
  label: text('editor:panels.animate', 'Animate'),
  load: () => import('./AnimatePanel').then((file) => file.AnimatePanel),
})
