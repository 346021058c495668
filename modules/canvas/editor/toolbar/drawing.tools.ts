import { Eraser, PenTool, Pencil } from 'lucide-react'
import { text } from '~/packages/core/text'
import { toolGroup } from './toolGroup'

export default toolGroup({
  id: 'drawing',
  order: 40,
  label: text('editor:tools.drawing', 'Drawing'),
  adds: 'shape',
  tools: [
    { tool: 'pencil', icon: Pencil, label: text('editor:tools.pencil', 'Pencil'), shortcut: 'B' },
    { tool: 'pen', icon: PenTool, label: text('editor:tools.pen', 'Pen'), shortcut: 'N' },
    { tool: 'eraser', icon: Eraser, label: text('editor:tools.eraser', 'Eraser'), shortcut: 'E' },
  ],
})
