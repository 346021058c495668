import { Circle, Frame, Square, Stamp, StickyNote, Type, Workflow } from 'lucide-react'
import { text } from '~/packages/core/text'
import { toolGroup } from './toolGroup'

export default toolGroup({
  id: 'whiteboard',
  order: 20,
  of: 'whiteboard',
  tools: [
    {
      tool: 'sticky',
      icon: StickyNote,
      label: text('editor:whiteboard.tool.sticky', 'Note'),
      shortcut: 'N',
      onPhones: true,
    },
    { tool: 'text', icon: Type, label: text('editor:whiteboard.tool.text', 'Text'), shortcut: 'T' },
    { tool: 'section', icon: Frame, label: text('editor:whiteboard.tool.section', 'Section'), shortcut: 'R' },
    { tool: 'ellipse', icon: Circle, label: text('editor:whiteboard.tool.shape-circle', 'Circle'), shortcut: 'O' },
    { tool: 'rectangle', icon: Square, label: text('editor:whiteboard.tool.rectangle', 'Rectangle') },
    { tool: 'connector', icon: Workflow, label: text('editor:whiteboard.tool.connector', 'Connector'), shortcut: 'L' },
    { tool: 'stamp', icon: Stamp, label: text('editor:whiteboard.tool.stamp', 'Stamp'), shortcut: 'S' },
  ],
})
