/*
 * Wraps the writes of operatorsData in mutations that show a toast on success and carry a title
 * for failures in meta. Those that change operators also refresh in onSettled, which runs after a
 * failure too, so the lists return to what the server holds. Each component that calls the hook
 * has its own mutation objects, so isPending tells only of its own calls.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import type { PlatformRole } from '~/modules/operators/services/platformRoles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import {
  addOperator,
  changeOperatorRole,
  removeOperator,
  saveNavSections,
  sendPlatformPasswordReset,
  type Operator,
} from './operatorsData'

export function useOperatorActions() {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  // TanStack Query awaits the promise returned here, so a mutation stays pending, and a dialog
  // stays open, until the active lists are loaded again. Keys match by their beginning, so longer
  // keys that start with one of these words are included.
  const refresh = () =>
    Promise.all(
      ['platform-operators', 'platform-roles', 'operator-log', 'platform-counts'].map((list) =>
        queryClient.invalidateQueries({ queryKey: [list] }),
      ),
    )
  return {
    sendReset: useMutation({
      mutationFn: sendPlatformPasswordReset,
      meta: { failureTitle: t('operators.mailFailed', 'The email could not be sent') },
      // The second argument is what mutate was called with, here the operator, so the toast can
      // name the address.
      onSuccess: (_, { user_email }) =>
        showToast({ title: t('operators.mailed', 'Password email sent to {{email}}', { email: user_email }) }),
    }),
    saveSections: useMutation({
      mutationFn: saveNavSections,
      meta: { failureTitle: t('operators.sectionsFailed', 'The sections could not be saved') },
      onSuccess: () => showToast({ title: t('operators.sectionsSaved', 'Sections saved') }),
      onSettled: refresh,
    }),
    changeRole: useMutation({
      // A mutation function takes one argument for its variables, so operator and role travel as
      // one object.
      mutationFn: ({ operator, role }: { operator: Operator; role: PlatformRole }) =>
        changeOperatorRole(operator, role),
      meta: { failureTitle: t('operators.roleFailed', 'The role could not be changed') },
      onSuccess: () => showToast({ title: t('operators.roleChanged', 'Role changed') }),
      onSettled: refresh,
    }),
    remove: useMutation({
      mutationFn: removeOperator,
      meta: { failureTitle: t('operators.notRemoved', 'Their access could not be taken away') },
      onSuccess: () => showToast({ title: t('operators.removed', 'Access taken away') }),
      onSettled: refresh,
    }),
    add: useMutation({
      mutationFn: ({ email, role }: { email: string; role: PlatformRole }) => addOperator(email, role),
      meta: { failureTitle: t('operators.notAdded', 'The operator could not be added') },
      onSuccess: () => showToast({ title: t('operators.added', 'Operator added') }),
      onSettled: refresh,
    }),
  }
}
