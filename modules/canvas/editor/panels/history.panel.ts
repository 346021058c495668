import { History } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'history',
  order: 80,
  icon: History,
  label: text('editor:historyPanel.title', 'History'),
  load: () => import('~/modules/canvas/history/HistoryPanel').then((file) => file.HistoryPanel),
})
