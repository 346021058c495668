import { House } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'listing',
  order: 66,
  icon: House,
  label: text('editor:panels.listing', 'Property'),
  load: () => import('./ListingPanel').then((file) => file.ListingPanel),
})
