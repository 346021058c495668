import type { LucideIcon } from 'lucide-react'
import { Checkbox } from '~/shared/ui/Checkbox'

type Props = {
  icon: LucideIcon
  label: string
  description: string
  checked: boolean
  onChange: (checked: boolean) => void
}

/** One feature of an event. It is on once the page is saved. */
export const FeatureToggleRow = ({ icon: Icon, label, description, checked, onChange }: Props) => (
  <div className="flex items-start gap-3 border-b py-3 last:border-0">
    <Icon size={18} aria-hidden className="mt-0.5 shrink-0 text-muted-foreground" />
    <div className="min-w-0 flex-1">
      <Checkbox label={label} help={description} value={checked} onChange={onChange} />
    </div>
  </div>
)
