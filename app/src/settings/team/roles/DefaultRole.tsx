import { useTranslation } from 'react-i18next'
import { standardRole } from '~/packages/core/rights/heldRole'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { useDefaultRole } from './useDefaultRole'
import { useRoleChoices } from './useRoleChoices'

/** What people become who come without anybody saying it. */
export function DefaultRole() {
  const { t } = useTranslation('ui-settings')
  const { save } = useWorkspaceSettings()
  const roles = useRoleChoices({ withOwn: false })
  const current = useDefaultRole()
  return (
    <Select
      label={t('roles.default', 'New people become')}
      options={roles}
      value={current}
      disabled={save.isPending}
      onChange={(choice) =>
        save.mutate(
          { default_role: standardRole(choice) },
          {
            onSuccess: () => {
              const role = roles.find(({ value }) => value === choice)?.label
              showToast({ title: t('team.invite.defaultRoleSetTo', 'Default role set to {{role}}', { role }) })
            },
          },
        )
      }
    />
  )
}
