import { ArrowUpRight, Circle, Minus, Square, Star, Triangle } from 'lucide-react'
import { text } from '~/packages/core/text'
import { toolGroup } from './toolGroup'

export default toolGroup({
  id: 'shapes',
  order: 30,
  label: text('editor:tools.shapes', 'Shapes'),
  adds: 'shape',
  tools: [
    { tool: 'rectangle', icon: Square, label: text('editor:tools.rectangle', 'Rectangle'), shortcut: 'R' },
    { tool: 'ellipse', icon: Circle, label: text('editor:tools.ellipse', 'Ellipse'), shortcut: 'O' },
    { tool: 'polygon', icon: Triangle, label: text('editor:tools.polygon', 'Triangle'), shortcut: 'P' },
    { tool: 'star', icon: Star, label: text('editor:tools.star', 'Star'), shortcut: 'S' },
    { tool: 'line', icon: Minus, label: text('editor:tools.line', 'Line'), shortcut: 'L' },
    { tool: 'arrow', icon: ArrowUpRight, label: text('editor:tools.arrow', 'Arrow'), shortcut: 'A' },
  ],
})
