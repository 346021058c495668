import { SwatchBook } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'brand',
  order: 25,
  icon: SwatchBook,
  label: text('editor:panels.brand', 'Brand'),
  isOfWorkspace: true,
  load: () => import('./BrandPanel').then((file) => file.BrandPanel),
})
