import type { Translate } from '~/packages/core/translations'
import { roleLabels, type WorkspaceRole } from '~/packages/core/rights/roles'
import type { Option } from '~/shared/ui/options'
import { ColorDot } from './ColorDot'
import { offeredRoles } from './offeredRoles'
import { roleCategories, roleLooks } from './roleLooks'

/** A role that a workspace made for itself. */
export type OwnRole = { id: string; name: string; color: string | null }

/** Roles that can be given, in their groups, those of the workspace's own last. */
export function roleChoices(t: Translate, withOwner: boolean, own: OwnRole[]): Option[] {
  const offered: WorkspaceRole[] = withOwner ? ['owner', ...offeredRoles] : offeredRoles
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
    ...own.map(({ id, name, color }) => ({
      value: id,
      label: name,
      mark: <ColorDot color={color} />,
      group: t('ui-settings:roles.own', 'Your own roles'),
    })),
  ]
}
