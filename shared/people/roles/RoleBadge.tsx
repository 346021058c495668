import { useTranslation } from '~/packages/core/languages/useTranslation'
import { standardRole } from '~/packages/core/rights/heldRole'
import { roleLabels } from '~/packages/core/rights/roles'
import { toneClasses } from '~/shared/ui/tones'
import { Tooltip } from '~/shared/ui/Tooltip'
import { ColorDot } from './ColorDot'
import type { OwnRole } from './roleChoices'
import { roleLooks } from './roleLooks'

/** A role, and under the pointer what it may do; one of the workspace's own in its colour. */
export function RoleBadge({ held, own }: { held: { role: string | null }; own?: OwnRole }) {
  const { t } = useTranslation('ui-settings')
  const role = standardRole(held.role)
  const { tone, icon: Icon, description } = roleLooks[role]
  return (
    <Tooltip text={own ? t('team.customRole', 'Custom role') : t(description.key, description.english)}>
      <span className="inline-flex max-w-full min-w-0 items-center gap-1.5 align-middle">
        {own ? <ColorDot color={own.color} /> : <Icon size={14} className={toneClasses[tone].text} aria-hidden />}
        <span className="min-w-0 truncate">{own?.name ?? t(roleLabels[role].key, roleLabels[role].english)}</span>
      </span>
    </Tooltip>
  )
}
