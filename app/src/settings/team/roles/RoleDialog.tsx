import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ColorChoice } from '~/app/src/settings/team/ColorChoice'
import { groupColors } from '~/app/src/settings/team/groupColors'
import { defaultModulePermissions } from '~/packages/core/rights/modulePermissions'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { Switch } from '~/shared/ui/Switch'
import { TextField } from '~/shared/ui/TextField'
import { AccessTable } from './AccessTable'
import type { CustomRole } from './customRolesData'
import { useCustomRoles } from './useCustomRoles'
import { useRoleChanges } from './useRoleChanges'

/** Names a role of the workspace's own, and says what it opens. */
export function RoleDialog({ role, onClose }: { role?: CustomRole; onClose: () => void }) {
  const { t } = useTranslation('ui-settings')
  const others = useCustomRoles().filter(({ id }) => id !== role?.id)
  const { save } = useRoleChanges()
  const { values, change, field, check } = useForm<CustomRole>(
    () =>
      role ?? {
        id: crypto.randomUUID(),
        name: '',
        color: groupColors[others.length % groupColors.length]?.value ?? null,
        permissions: defaultModulePermissions(),
        approvesEverything: false,
      },
    ({ name }) => ({
      name: !name.trim()
        ? t('roles.nameMissing', 'Enter a name')
        : others.some((other) => other.name.toLowerCase() === name.trim().toLowerCase()) &&
          t('roles.nameTaken', 'There is already a role with this name'),
    }),
  )
  const submit = () => check() && save.mutate({ ...values, name: values.name.trim() }, { onSuccess: onClose })
  return (
    <Dialog
      title={role ? t('roles.edit', 'Edit role') : t('roles.new', 'New Role')}
      onClose={onClose}
      action={{
        label: role ? t('common:saveAlone', 'Save') : t('roles.create', 'Create role'),
        loading: save.isPending,
        onClick: submit,
      }}
    >
      <div className="mb-6 grid gap-4 sm:grid-cols-2">
        <TextField {...field('name', 'at once')} label={t('team.name', 'Name')} required />
        <ColorChoice {...field('color')} label={t('roles.color', 'Color')} />
      </div>
      <AccessTable
        isExplained
        label={t('team.access.title', 'Access')}
        levels={values.permissions}
        onChange={(module, level = 'none') => change({ permissions: { ...values.permissions, [module]: level } })}
      />
      <div className="mt-4 border-t pt-4">
        <Switch
          {...field('approvesEverything')}
          label={t('roles.approvesEverything', 'Decides about all approvals')}
          help={t(
            'roles.approvesEverythingHelp',
            'Also where somebody else is asked, but never about their own requests',
          )}
        />
      </div>
    </Dialog>
  )
}
