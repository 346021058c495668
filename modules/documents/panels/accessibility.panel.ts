import { Accessibility } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'accessibility',
  order: 40,
  icon: Accessibility,
  label: text('editor:ribbon.section.accessibility', 'Accessibility'),
  load: () => import('./AccessibilityPanel').then((file) => file.AccessibilityPanel),
})
