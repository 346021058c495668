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
    <div className="relative rounded-md border hover:bg-hover [&>label]:w-full [&>label]:p-3 [&>label]:pe-12">
      <Checkbox label={label} help={description} value={checked} onChange={onChange} />
      <Icon
        size={18}
        className="pointer-events-none absolute end-3 top-1/2 -translate-y-1/2 text-subtle-foreground"
        aria-hidden
      />
    </div>
  )
}
