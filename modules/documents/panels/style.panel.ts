/*
 * Declares the style panel, which leaves forViewers unset, and imports its component only when
 * load runs.
 */
import { SpellCheck } from 'lucide-react'
import { text } from '~/packages/core/text'
import { editorPanel } from '~/shared/editor/frame/editorPanel'

export default editorPanel({
  id: 'style',
  order: 30,
  icon: SpellCheck,
  label: text('editor:proofing.title', 'Grammar & style'),
  load: () => import('./StylePanel').then((file) => file.StylePanel),
})
