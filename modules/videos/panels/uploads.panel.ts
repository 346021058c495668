/*
 * Describes the uploads panel, whose label is taken from the editor texts and not from those of
 * videos.
 */
import { Upload } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'uploads',
  order: 55,
  icon: Upload,
  label: text('editor:panels.uploads', 'Uploads'),
  isOfWorkspace: true,
  load: () => import('./UploadsPanel').then((file) => file.UploadsPanel),
})
