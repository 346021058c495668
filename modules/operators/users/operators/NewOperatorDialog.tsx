/*
 * Collects an address and a role and passes both to the add mutation of useOperatorActions, which
 * shows the success toast and refreshes the lists. The dialog closes only once that mutation has
 * succeeded.
 */
import { platformRoleNames, type PlatformRole } from '~/modules/operators/services/platformRoles'
import { useRoleLabel } from '~/modules/operators/users/roles/useRoleLabel'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { useOperatorActions } from './useOperatorActions'

/** Lets somebody who has an account run the platform, too. */
export function NewOperatorDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('admin')
  const labelOf = useRoleLabel()
  const { add } = useOperatorActions()
  // The check gives false for an address that passes and the message for one that does not. It
  // looks only for an @, not for an existing account.
  const form = useForm({ email: '', role: 'support' as PlatformRole }, ({ email }) => ({
    email: !email.includes('@') && t('operators.noAddress', 'Enter the address of their account'),
  }))
  const save = () => {
    // The empty rejection handler keeps the dialog open with its values after a failure, and stops
    // mutateAsync from leaving an unhandled rejection.
    if (form.check()) void add.mutateAsync(form.values).then(onClose, () => {})
  }
  return (
    <Dialog
      size="sm"
      title={t('operators.add', 'Add operator')}
      onClose={onClose}
      action={{ label: t('operators.add', 'Add operator'), onClick: save, loading: add.isPending }}
    >
      <div className="grid gap-4">
        <TextField label={t('userManagement.address', 'Address')} type="email" {...form.field('email')} />
        <Select
          label={t('operators.role', 'Role')}
          options={platformRoleNames.map((role) => ({ value: role, label: labelOf(role) }))}
          {...form.field('role')}
        />
      </div>
    </Dialog>
  )
}
