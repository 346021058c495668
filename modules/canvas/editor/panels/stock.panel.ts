import { Images } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'stock',
  order: 35,
  icon: Images,
  label: text('editor:panels.stock', 'Stock'),
  isOfWorkspace: true,
  load: () => import('./StockPanel').then((file) => file.StockPanel),
})
