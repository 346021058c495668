/*
 * Describes the media panel, whose order of 10 is the lowest among these descriptions.
 */
import { Clapperboard } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'media',
  order: 10,
  icon: Clapperboard,
  label: text('videos:panels.media', 'Media'),
  load: () => import('./MediaPanel').then((file) => file.MediaPanel),
})
