import { MessageCirclePlus } from 'lucide-react'
import { text } from '~/packages/core/text'
import { toolGroup } from './toolGroup'

export default toolGroup({
  id: 'comment',
  order: 60,
  of: 'everything',
  forViewers: true,
  needsAccount: true,
  tools: [
    {
      tool: 'comment',
      icon: MessageCirclePlus,
      label: text('editor:tools.comment', 'Comment'),
      shortcut: 'C',
      onPhones: true,
    },
  ],
})
