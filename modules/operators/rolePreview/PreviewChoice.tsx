/*
 * Offers the roles as which the console can be previewed and marks the current one. The entries
 * come from the fixed rolePreviewOptions, while the permissions come from the roles loaded by the
 * query. A choice is written to the shared preview state, which the banner reads too.
 */
import { useQuery } from '@tanstack/react-query'
import { Eye } from 'lucide-react'
import { platformRolesQuery, rolePreviewOptions } from '~/modules/operators/services/platformRoles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useRolePreview } from '~/packages/core/rights/rolePreview'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { useRoleName } from './useRoleName'

/** As whom the console can be looked at. */
export function PreviewChoice() {
  const { t } = useTranslation('admin')
  const { previewRole, setPreviewRole } = useRolePreview()
  // Until the roles have arrived, or if they cannot be read, the list is empty: every role entry
  // is then disabled and only "No preview" can be chosen.
  const { data: roles = [] } = useQuery(platformRolesQuery)
  const nameOf = useRoleName()
  const label = previewRole
    ? t('rolePreview.previewingAs', 'Previewing: {{role}}', { role: nameOf(previewRole) })
    : t('rolePreview.trigger', 'Preview as role')
  return (
    <DropdownMenu
      align="end"
      trigger={
        <Button size="sm" variant={previewRole ? 'soft' : 'ghost'} icon={Eye} aria-label={label}>
          <span className="max-md:hidden">{label}</span>
        </Button>
      }
      entries={[
        { heading: t('rolePreview.menuLabel', 'Preview console as') },
        {
          label: t('rolePreview.noPreview', 'No preview (full access)'),
          checked: !previewRole,
          onSelect: () => setPreviewRole(null),
        },
        ...rolePreviewOptions.map(({ value, labelKey, labelDefault }) => {
          // An option can be chosen only if a loaded role has the same value, since its
          // permissions are handed over together with the role.
          const known = roles.find(({ role }) => role === value)
          return {
            label: t(labelKey, labelDefault),
            checked: previewRole === value,
            disabled: !known,
            onSelect: () => setPreviewRole(value, known?.permissions),
          }
        }),
      ]}
    />
  )
}
