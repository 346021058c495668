import { AlignCenter, AlignLeft, AlignRight, Bold, Ellipsis, Mail, Plus, Send, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Button, type ButtonSize, type ButtonVariant } from './Button'
import { ButtonGroup } from './ButtonGroup'
import { DropdownSelect } from './DropdownSelect'
import { IconButton } from './IconButton'
import { SplitButton } from './SplitButton'

const variants: ButtonVariant[] = ['primary', 'secondary', 'ghost', 'soft', 'danger', 'link']
const sizes: ButtonSize[] = ['lg', 'md', 'sm', 'xs']
const spans = ['This month', 'This quarter', 'This year'].map((label) => ({ value: label, label }))

export default function ButtonExamples() {
  const [span, setSpan] = useState('This month')
  const [isBold, setBold] = useState(true)
  const entries = [{ label: 'Send later', icon: Mail }, { label: 'Send a test to me' }]
  return (
    <div className="grid gap-3">
      {variants.map((variant) => (
        <div key={variant} className="flex flex-wrap items-center gap-2">
          {sizes.map((size) => (
            <Button key={size} variant={variant} size={size} icon={Plus}>
              Create
            </Button>
          ))}
          <Button variant={variant} disabled>
            Create
          </Button>
          <Button variant={variant} loading>
            Create
          </Button>
        </div>
      ))}
      <div className="flex flex-wrap items-center gap-2">
        {sizes.map((size) => (
          <IconButton key={size} icon={Ellipsis} label="More" size={size} />
        ))}
        <IconButton icon={Plus} label="Create" variant="primary" />
        <IconButton icon={Trash2} label="Delete" variant="secondary" />
        <IconButton icon={Bold} label="Bold" aria-pressed={isBold} onClick={() => setBold(!isBold)} />
        <IconButton icon={Send} label="Send" loading />
      </div>
      <div className="flex flex-wrap items-center gap-2">
        <SplitButton variant="primary" icon={Send} onClick={() => {}} entries={entries}>
          Send invoice
        </SplitButton>
        <SplitButton size="sm" onClick={() => {}} entries={entries}>
          Send
        </SplitButton>
        <ButtonGroup label="Align">
          <IconButton icon={AlignLeft} label="Start" variant="secondary" />
          <IconButton icon={AlignCenter} label="Centre" variant="secondary" />
          <IconButton icon={AlignRight} label="End" variant="secondary" />
        </ButtonGroup>
        <DropdownSelect label="Span" options={spans} value={span} onChange={setSpan} />
      </div>
    </div>
  )
}
