import { Layers } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'layers',
  order: 40,
  icon: Layers,
  label: text('editor:panels.layers', 'Layers'),
  forViewers: true,
  load: () => import('./LayersPanel').then((file) => file.LayersPanel),
})
