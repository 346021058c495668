import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Switch } from '~/shared/ui/Switch'
import { Tag } from '~/shared/ui/Tag'

type Words = { title: string; description: ReactNode }

/** What the store can do by itself, or will. */
export function QrFeatureRow({
  title,
  description,
  enabled,
  comingSoon,
}: Words & { enabled?: boolean; comingSoon?: boolean }) {
  const { t } = useTranslation('ordering')
  return (
    <div className="flex min-h-14 items-center justify-between gap-4 py-2.5 text-sm">
      <span>
        {title}
        <span className="block text-xs text-muted-foreground">{description}</span>
      </span>
      {comingSoon ? (
        <Tag color="neutral">{t('qrOrdering.comingSoon', 'Coming Soon')}</Tag>
      ) : (
        <Tag color={enabled ? 'green' : 'neutral'}>
          {enabled ? t('qrOrdering.active', 'Active') : t('qrOrdering.off', 'Off')}
        </Tag>
      )}
    </div>
  )
}

type ToggleProps = {
  title: string
  description: string
  enabled: boolean
  disabled?: boolean
  onChange: (isOn: boolean) => void
}

/** What the venue switches on and off, at once. */
export const QrToggleRow = ({ title, description, enabled, disabled, onChange }: ToggleProps) => (
  <div className="flex min-h-14 flex-col justify-center py-2.5">
    <Switch label={title} help={description} value={enabled} disabled={disabled} onChange={onChange} />
  </div>
)
