import { Bold, Ellipsis, Plus, Send, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { ButtonSize } from './Button'
import { IconButton } from './IconButton'

const sizes: ButtonSize[] = ['lg', 'md', 'sm', 'xs']

export default function IconButtonExamples() {
  const [isBold, setBold] = useState(true)
  return (
    <div className="flex flex-wrap items-center gap-2">
      {sizes.map((size) => (
        <IconButton key={size} icon={Ellipsis} label="More" size={size} />
      ))}
      <IconButton icon={Plus} label="Create" variant="primary" />
      <IconButton icon={Trash2} label="Delete" variant="secondary" />
      <IconButton icon={Bold} label="Bold" aria-pressed={isBold} onClick={() => setBold(!isBold)} />
      <IconButton icon={Send} label="Send" loading />
    </div>
  )
}
