import { Lasso, Ruler } from 'lucide-react'
import { text } from '~/packages/core/text'
import { toolGroup } from './toolGroup'

export default toolGroup({
  id: 'measuring',
  order: 50,
  label: text('editor:tools.more', 'Measure and choose'),
  forViewers: true,
  tools: [
    { tool: 'measure', icon: Ruler, label: text('editor:tools.measure', 'Measure'), shortcut: 'M' },
    { tool: 'lasso', icon: Lasso, label: text('editor:tools.lasso', 'Lasso'), shortcut: 'Q' },
  ],
})
