import { CircleCheck, CircleSlash, Stamp, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import { ruleLooks, type ActionRule } from './rules'

const icons: Record<ActionRule, LucideIcon> = { allow: CircleCheck, require_approval: Stamp, deny: CircleSlash }

type Props = {
  icon: LucideIcon
  label: string
  /** Where the rule comes from, or how to go back to that. */
  description?: React.ReactNode
  /** Undefined where several things differ. */
  value: ActionRule | undefined
  onChange: (rule: ActionRule) => void
}

/** One of three rules for an act. */
export function RulePicker({ icon: Icon, label, description, value, onChange }: Props) {
  const { t } = useTranslation('dam')
  return (
    <fieldset className="grid gap-1.5">
      <legend className="mb-1.5 flex w-full items-center gap-2 text-sm font-medium">
        <Icon size={16} className="text-muted-foreground" aria-hidden />
        {label}
        <span className="ms-auto text-xs font-normal text-muted-foreground">{description}</span>
      </legend>
      <div className="grid grid-cols-3 gap-1.5">
        {(Object.keys(icons) as ActionRule[]).map((rule) => {
          const Mark = icons[rule]
          const { label: name, tone } = ruleLooks[rule]
          return (
            <button
              key={rule}
              type="button"
              aria-pressed={rule === value}
              onClick={() => onChange(rule)}
              className={classes(
                'flex min-h-8 items-center justify-center gap-1.5 rounded-md border px-2 py-1 text-xs pointer-coarse:min-h-11',
                rule === value ? `border-transparent font-medium ${toneClasses[tone].soft}` : 'hover:bg-hover',
              )}
            >
              <Mark size={14} className="shrink-0" aria-hidden />
              {t(name.key, name.english)}
            </button>
          )
        })}
      </div>
    </fieldset>
  )
}
