/*
 * Describes the translate panel to the editor; its code is imported only when load is called, not
 * with this description.
 */
import { Languages } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'translate',
  order: 47,
  icon: Languages,
  label: text('editor:panels.translate', 'Translate'),
  isOfWorkspace: true,
  load: () => import('~/modules/canvas/translate/TranslatePanel').then((file) => file.TranslatePanel),
})
