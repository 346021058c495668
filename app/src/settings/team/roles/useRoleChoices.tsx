import { useTranslation } from 'react-i18next'
import { roleLabels } from '~/packages/core/rights/roles'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import type { Option } from '~/shared/ui/options'
import { ColorDot } from './ColorDot'
import { offeredRoles } from './offeredRoles'
import { roleLooks } from './roleLooks'
import { useCustomRoles } from './useCustomRoles'

/** The roles that the signed-in person may give, those of the workspace's own last. */
export function useRoleChoices({ withOwner = false, withOwn = true } = {}): Option[] {
  const { t } = useTranslation('ui-settings')
  const { isOwner } = useUserRole()
  const own = useCustomRoles()
  const standard = [...offeredRoles, ...(withOwner && isOwner ? (['owner'] as const) : [])]
  return [
    ...standard.map((role) => ({
      value: role,
      label: t(roleLabels[role].key, roleLabels[role].english),
      icon: roleLooks[role].icon,
    })),
    ...(withOwn ? own : []).map(({ id, name, color }) => ({
      value: id,
      label: name,
      mark: <ColorDot color={color} />,
      group: t('roles.own', 'Your own roles'),
    })),
  ]
}
