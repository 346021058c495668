import { LayoutTemplate } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'templates',
  order: 5,
  icon: LayoutTemplate,
  label: text('editor:panels.templates', 'Templates'),
  isOfWorkspace: true,
  load: () =>
    import('~/modules/canvas/templates/CanvasTemplatesPanelWrapper').then((file) => file.CanvasTemplatesPanelWrapper),
})
