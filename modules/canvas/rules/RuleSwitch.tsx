import { ChevronRight, Undo2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { Switch } from '~/shared/ui/Switch'
import { Tooltip } from '~/shared/ui/Tooltip'

type Props = {
  label: string
  explanation?: string
  /** Undefined where several elements differ. */
  value: boolean | undefined
  onChange: (isOn: boolean) => void
  disabled?: boolean
  /** Where the value comes from. */
  source?: string
  /** Takes the rule away that stands here. */
  onReset?: () => void
  /** The keys that it writes. */
  keys?: string[]
  /** What else can be set of it, which folds out below. */
  children?: ReactNode
}

/** What people may do, or may not. */
export function RuleSwitch(props: Props) {
  const { label, explanation, value, onChange, disabled, source, onReset, keys, children } = props
  const { t } = useTranslation('rules')
  const [isOpen, setOpen] = useState(false)
  const name = <span className="min-w-0 truncate">{label}</span>
  const words = explanation ? <Tooltip text={explanation}>{name}</Tooltip> : name
  return (
    <div className="grid gap-2">
      <div className="flex min-h-7 items-center gap-2 text-sm">
        {children ? (
          <button
            type="button"
            aria-expanded={isOpen}
            onClick={() => setOpen(!isOpen)}
            className="touch-target relative flex min-w-0 items-center gap-1 rounded-sm hover:text-primary-text"
          >
            {words}
            <ChevronRight
              size={14}
              aria-hidden
              className={isOpen ? 'fold-open text-subtle-foreground' : 'text-subtle-foreground'}
            />
          </button>
        ) : (
          words
        )}
        <span className="ms-auto shrink-0 text-2xs text-subtle-foreground">
          {value === undefined ? (
            <>
              <span aria-hidden>—</span>
              <span className="sr-only">{t('mixed', 'Mixed')}</span>
            </>
          ) : (
            source
          )}
        </span>
        {onReset && (
          <IconButton size="xs" icon={Undo2} label={t('reset', 'Set here. Remove this rule')} onClick={onReset} />
        )}
        <Switch
          hideLabel
          label={label}
          value={value ?? false}
          disabled={disabled}
          onChange={onChange}
          data-testid={keys && `perm-toggle-${keys.join('+')}`}
          data-perm-keys={keys?.join()}
          data-perm-checked={value ?? 'mixed'}
        />
      </div>
      {isOpen && children && <div className="mb-1 grid gap-2 border-s ps-3">{children}</div>}
    </div>
  )
}
