import type { LucideIcon } from 'lucide-react'
import { Switch } from '~/shared/ui/Switch'

type Props = {
  icon: LucideIcon
  label: string
  hint: string
  checked: boolean
  disabled?: boolean
  onChange: (isOn: boolean) => void
}

/** One kind of meetings that is recorded for good. */
export const AutoRecordToggle = ({ icon: Icon, label, hint, checked, disabled, onChange }: Props) => (
  <div className="flex items-center gap-3 py-2.5">
    <Icon size={16} className="shrink-0 text-muted-foreground" aria-hidden />
    <div className="min-w-0 flex-1">
      <Switch label={label} help={hint} value={checked} disabled={disabled} onChange={onChange} />
    </div>
  </div>
)
