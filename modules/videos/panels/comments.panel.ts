/*
 * Describes the comments panel, the one description among these that sets forViewers; its label
 * comes from the sharing texts.
 */
import { MessageSquareText } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'comments',
  order: 68,
  icon: MessageSquareText,
  label: text('sharing:comments.title', 'Comments'),
  forViewers: true,
  load: () => import('./CommentsPanel').then((file) => file.CommentsPanel),
})
