import { Hand, MousePointer2 } from 'lucide-react'
import { text } from '~/packages/core/text'
import { toolGroup } from './toolGroup'

export default toolGroup({
  id: 'looking',
  order: 10,
  of: 'everything',
  forViewers: true,
  tools: [
    {
      tool: 'select',
      icon: MousePointer2,
      label: text('editor:tools.select', 'Select'),
      shortcut: 'V',
      onPhones: true,
    },
    { tool: 'pan', icon: Hand, label: text('editor:tools.pan', 'Pan'), shortcut: 'H' },
  ],
})
