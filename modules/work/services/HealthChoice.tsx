import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { healths } from './okrs'

/** How a goal is going, in words and colour; one that is unknown reads as it was written. */
export function HealthBadge({ health }: { health: string | null }) {
  const { t } = useTranslation('work')
  const known = healths.find(({ value }) => value === health)
  if (!health) return null
  return (
    <StatusBadge
      status={health}
      label={known && t(known.label.key, known.label.english)}
      variant={known?.tone ?? 'neutral'}
    />
  )
}

type Props = {
  health: string | null
  /** What it is about, for screen readers. */
  of: string
  /** Without it one can only read it. */
  onChange?: (health: string) => void
}

/** The same, and a click says that it has changed. */
export function HealthChoice({ health, of, onChange }: Props) {
  const { t } = useTranslation('work')
  if (!onChange) return <HealthBadge health={health} />
  return (
    <DropdownMenu
      align="start"
      trigger={
        <button
          type="button"
          aria-label={t('okrs.healthOf', 'How is it going: {{title}}', { title: of })}
          className="touch-target relative flex shrink-0 rounded-full hover:opacity-80"
        >
          <HealthBadge health={health ?? 'on_track'} />
        </button>
      }
      entries={healths.map(({ value, label }) => ({
        label: t(label.key, label.english),
        checked: value === health,
        onSelect: () => onChange(value),
      }))}
    />
  )
}
