import { Info } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'details',
  order: 70,
  icon: Info,
  label: text('editor:panels.details', 'Details'),
  forViewers: true,
  load: () => import('./DetailsPanel').then((file) => file.DetailsPanel),
})
