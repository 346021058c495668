import { Wallpaper } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'background',
  order: 22,
  icon: Wallpaper,
  label: text('editor:panels.background', 'Background'),
  isOfWorkspace: true,
  load: () => import('~/modules/canvas/background/BackgroundPanel').then((file) => file.BackgroundPanel),
})
