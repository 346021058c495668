import { Frame, PanelTop } from 'lucide-react'
import { text } from '~/packages/core/text'
import { toolGroup } from './toolGroup'

export default toolGroup({
  id: 'frames',
  order: 15,
  label: text('editor:frames.title', 'Frames'),
  of: 'openCanvas',
  adds: 'shape',
  tools: [
    { tool: 'frame', icon: Frame, label: text('editor:tools.frame', 'Frame'), shortcut: 'F' },
    { tool: 'section', icon: PanelTop, label: text('editor:tools.section', 'Section') },
  ],
})
