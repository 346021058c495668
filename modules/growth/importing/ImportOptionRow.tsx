import type { LucideIcon } from 'lucide-react'
import { Checkbox } from '~/shared/ui/Checkbox'

type Props = {
  icon: LucideIcon
  label: string
  description: string
  checked: boolean
  onChange: (checked: boolean) => void
}

/** Something that an import can do besides. The whole row answers to a click. */
export function ImportOptionRow({ icon: Icon, label, description, checked, onChange }: Props) {
  return (
    <div className="relative flex items-center gap-3 rounded-md border p-3 hover:bg-hover [&_label]:after:absolute [&_label]:after:inset-0">
      <span className="min-w-0 flex-1 [&_label]:static">
        <Checkbox label={label} help={description} value={checked} onChange={onChange} />
      </span>
      <Icon size={18} className="shrink-0 text-subtle-foreground" aria-hidden />
    </div>
  )
}
