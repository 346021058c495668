import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import type { CustomRole } from './customRolesData'
import { useRoleChanges } from './useRoleChanges'
import { useRoleChoices } from './useRoleChoices'

type Props = { role: CustomRole; count: number; onClose: () => void }

/** Asks what the people with a role get in its place, then deletes it. */
export function RoleRemovalDialog({ role, count, onClose }: Props) {
  const { t } = useTranslation('ui-settings')
  const { remove } = useRoleChanges()
  const [next, setNext] = useState('viewer')
  return (
    <Dialog
      size="sm"
      title={t('roles.deleteTitle', 'Delete {{name}}?', { name: role.name })}
      text={
        count === 0
          ? t('roles.deleteUnused', 'Nobody has this role. Open invitations may still name it.')
          : t('roles.deleteText', {
              count,
              defaultValue_one: '{{count}} person has this role and needs another one.',
              defaultValue_other: '{{count}} people have this role and need another one.',
            })
      }
      onClose={onClose}
      action={{
        label: t('roles.delete', 'Delete role'),
        danger: true,
        loading: remove.isPending,
        onClick: () => remove.mutate({ id: role.id, next }, { onSuccess: onClose }),
      }}
    >
      <Select
        label={t('roles.insteadOf', 'Their new role')}
        options={useRoleChoices().filter(({ value }) => value !== role.id)}
        value={next}
        onChange={setNext}
      />
    </Dialog>
  )
}
