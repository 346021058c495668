import { Sparkles } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'ai',
  order: 48,
  icon: Sparkles,
  label: text('editor:panels.ai', 'AI'),
  isOfWorkspace: true,
  load: () => import('~/modules/canvas/assistant/AssistantPanel').then((file) => file.AssistantPanel),
})
