import { Files } from 'lucide-react'
import { addPanel, brandPanel, historyPanel, layersPanel, picturesPanel } from '~/modules/websites/services/panels'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export const pagesPanel = editorPanel({
  id: 'pages',
  order: 20,
  icon: Files,
  label: text('website:pages.title', 'Pages'),
  forViewers: true,
  load: () => import('./PagesPanel').then((file) => file.PagesPanel),
})

export const websitePanels = [addPanel, pagesPanel, layersPanel, brandPanel, picturesPanel, historyPanel]
