import { Type } from 'lucide-react'
import { text } from '~/packages/core/text'
import { toolGroup } from './toolGroup'

export default toolGroup({
  id: 'text',
  order: 20,
  adds: 'text',
  tools: [{ tool: 'text', icon: Type, label: text('editor:tools.text', 'Text'), shortcut: 'T' }],
})
