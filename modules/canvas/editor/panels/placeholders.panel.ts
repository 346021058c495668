import { Braces } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'placeholders',
  order: 45,
  icon: Braces,
  label: text('editor:panels.placeholders', 'Placeholders'),
  isOfWorkspace: true,
  load: () =>
    import('~/modules/canvas/placeholders/DesignPlaceholdersPanel').then((file) => file.DesignPlaceholdersPanel),
})
