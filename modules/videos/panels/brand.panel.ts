/*
 * Describes the brand panel, placed by its order between captions at 45 and uploads at 55.
 */
import { SwatchBook } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'brand',
  order: 50,
  icon: SwatchBook,
  label: text('videos:panels.brand', 'Brand'),
  isOfWorkspace: true,
  load: () => import('./BrandKitPanel').then((file) => file.BrandKitPanel),
})
