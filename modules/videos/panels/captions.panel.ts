/*
 * Describes the captions panel, whose component lives with the captions code and is imported when
 * load is called.
 */
import { Captions } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'captions',
  order: 45,
  icon: Captions,
  label: text('videos:panels.captions', 'Captions'),
  load: () => import('~/modules/videos/captions/CaptionsPanel').then((file) => file.CaptionsPanel),
})
