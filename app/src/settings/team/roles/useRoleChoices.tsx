import { useTranslation } from 'react-i18next'
import { roleLabels, type WorkspaceRole } from '~/packages/core/rights/roles'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import type { Option } from '~/shared/ui/options'
import { ColorDot } from './ColorDot'
import { offeredRoles } from './offeredRoles'
import { roleCategories, roleLooks } from './roleLooks'
import { useCustomRoles } from './useCustomRoles'

/** The roles that the signed-in person may give, in their groups, those of the workspace's own last. */
export function useRoleChoices({ withOwner = false, withOwn = true } = {}): Option[] {
  const { t } = useTranslation('ui-settings')
  const { isOwner } = useUserRole()
  const own = useCustomRoles()
  const offered: WorkspaceRole[] = withOwner && isOwner ? ['owner', ...offeredRoles] : offeredRoles
  const standard = roleCategories.flatMap(({ label, roles }) =>
    roles
      .filter((role) => offered.includes(role))
      .map((role) => ({
        value: role,
        label: t(roleLabels[role].key, roleLabels[role].english),
        icon: roleLooks[role].icon,
        group: t(label.key, label.english),
      })),
  )
  return [
    ...standard,
    ...(withOwn ? own : []).map(({ id, name, color }) => ({
      value: id,
      label: name,
      mark: <ColorDot color={color} />,
      group: t('roles.own', 'Your own roles'),
    })),
  ]
}
