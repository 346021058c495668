/*
 * Describes the assistant panel, which TextPanel opens by this id; its component is imported only
 * when load is called.
 */
import { Sparkles } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'assistant',
  order: 65,
  icon: Sparkles,
  label: text('videos:panels.assistant', 'Assistant'),
  isOfWorkspace: true,
  load: () => import('~/modules/videos/assistant/FilmAssistantPanel').then((file) => file.FilmAssistantPanel),
})
