import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { leadLook, leadStates } from './demoRequests'

/** How far a request is, by colour and sign. A state that only other systems know reads as it was written. */
export function LeadStatusBadge({ status }: { status: string | null }) {
  const { t } = useTranslation('admin')
  const stored = status || 'new'
  const known = leadStates.find(({ value }) => value === stored)
  const { tone, icon } = leadLook(stored)
  return (
    <StatusBadge status={stored} label={known && t(known.label.key, known.label.english)} variant={tone} icon={icon} />
  )
}

type Props = { status: string | null; of: string; onChange: (status: string) => void }

/** The same, and a click says that it has changed. */
export function LeadStatusChoice({ status, of, onChange }: Props) {
  const { t } = useTranslation('admin')
  return (
    <DropdownMenu
      trigger={
        <button type="button" className="touch-target relative flex shrink-0 rounded-full hover:opacity-80">
          <LeadStatusBadge status={status} />{' '}
          <span className="sr-only">
            {t('demoLeadsDashboard.statusOf', 'Status of the request by {{name}}', { name: of })}
          </span>
        </button>
      }
      entries={leadStates.map(({ value, label }) => ({
        label: t(label.key, label.english),
        icon: leadLook(value).icon,
        checked: value === (status || 'new'),
        onSelect: () => onChange(value),
      }))}
    />
  )
}
