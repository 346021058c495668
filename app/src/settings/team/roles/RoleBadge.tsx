import { useTranslation } from 'react-i18next'
import { roleLabels } from '~/packages/core/rights/roles'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import { ColorDot } from './ColorDot'
import { standardRole } from '~/packages/core/rights/heldRole'
import { roleLooks } from './roleLooks'
import { useCustomRoles } from './useCustomRoles'

type Props = { held: { role: string | null; custom_role_id?: string | null } }

/** The role that somebody has; one of the workspace's own in its colour. */
export function RoleBadge({ held }: Props) {
  const { t } = useTranslation()
  const own = useCustomRoles().find(({ id }) => id === held.custom_role_id)
  const role = standardRole(held.role)
  const { tone, icon: Icon } = roleLooks[role]
  return (
    <span className="inline-flex max-w-full min-w-0 items-center gap-1.5 align-middle">
      {own ? <ColorDot color={own.color} /> : <Icon size={14} className={toneClasses[tone].text} aria-hidden />}
      <span className={classes('min-w-0 truncate')}>
        {own?.name ?? t(roleLabels[role].key, roleLabels[role].english)}
      </span>
    </span>
  )
}
