import { ScanText } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'read-text',
  order: 60,
  icon: ScanText,
  label: text('editor:panels.readText', 'Read text'),
  load: () => import('./ReadTextPanel').then((file) => file.ReadTextPanel),
})
