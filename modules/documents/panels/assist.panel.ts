import { Sparkles } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'assist',
  order: 40,
  icon: Sparkles,
  label: text('editor:header.aiAssist', 'AI Assist'),
  load: () => import('~/modules/documents/assist/AssistPanel').then((file) => file.AssistPanel),
})
