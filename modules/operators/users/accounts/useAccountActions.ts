/*
 * Gathers what can be done to an account as mutations, so that each brings its own toast and title
 * for failures. Whatever changes accounts also marks the lists that show them as stale. Deleting
 * one account fails as a whole, while deleting several always reports account by account.
 */
import { colon } from '~/packages/core/languages/colon'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { showToast } from '~/shared/ui/showToast'
import type { ProfileField } from './accounts'
import {
  accountLists,
  deleteUserAccount,
  deleteUsersInBulk,
  saveUserProfile,
  sendMagicLink,
  type Account,
} from './accountsData'

/** An account takes workspaces along and can't be taken back. */
export function useMayDeleteAccounts(): boolean {
  const operatorAreas = useOperatorAreas()
  // All three areas are needed; if one is missing, the accounts tab offers no way to delete.
  return ['people', 'workspaces', 'purge'].every((area) => opensArea(operatorAreas, area))
}

const noticeTime = 12_000

export function useAccountActions() {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  // Matches by the first part of the key, so 'omnar-all-users' also reaches the single accounts
  // and the question about owned workspaces. The promise is handed back to the mutations, which
  // therefore stay pending until the visible lists have loaded again; the dialogs close only after
  // that.
  const refresh = () =>
    Promise.all(
      [...accountLists, 'super-admin-workspaces-full', 'super-admin-deleted', 'super-admin-deleted-users'].map((list) =>
        queryClient.invalidateQueries({ queryKey: [list] }),
      ),
    )
  return {
    sendLink: useMutation({
      mutationFn: sendMagicLink,
      meta: { failureTitle: t('userManagement.userGovernance.credentials.failed', 'Failed to send magic link') },
      // The second argument is what the mutation was called with. Sending needs only the id, but
      // the toast needs the address, hence the full `Account`.
      onSuccess: (_, { email }: Account) =>
        showToast({
          title: t('userManagement.userGovernance.credentials.magicLinkSent', 'Magic link sent to {{email}}', {
            email,
          }),
        }),
    }),
    /** A refusal changes nothing, and its own words say why. */
    remove: useMutation({
      mutationFn: deleteUserAccount,
      meta: {
        failureTitle: t('userManagement.userGovernance.toasts.notDeleted', 'The account could not be deleted'),
      },
      onSuccess: ({ workspacesSoftDeleted }) =>
        showToast({
          title: t(
            'userManagement.userGovernance.toasts.userDeleted',
            'User permanently deleted · {{count}} owned workspace(s) removed',
            { count: workspacesSoftDeleted.length },
          ),
        }),
      onSettled: refresh,
    }),
    removeAll: useMutation({
      // A refused account doesn't reject here but comes back as a result with `ok: false`. The
      // reasons are translated at this point because that is asynchronous, and `onSuccess` then
      // has the finished lines.
      mutationFn: async (going: Parameters<typeof deleteUsersInBulk>[0]) => {
        const results = await deleteUsersInBulk(going)
        const stayed = results.filter(({ ok }) => !ok)
        const reasons = await Promise.all(
          stayed.map(async ({ email, error = '' }) => `${email}${colon()}${await translateRefusal(error)}`),
        )
        return { results, reasons }
      },
      // Also runs when some or even all accounts stayed, so it has to tell the two outcomes apart
      // itself.
      onSuccess: ({ results, reasons }) => {
        if (reasons.length === 0) {
          showToast({
            title: t('userManagement.userGovernance.toasts.bulkUserDeleted', '{{count}} user(s) permanently deleted', {
              count: results.length,
            }),
          })
          return
        }
        // There is one reason for each account that stayed: with 5 results and 2 reasons the title
        // says 3/5, and the text has two lines.
        const counts = { deleted: results.length - reasons.length, total: results.length }
        showToast({
          kind: 'error',
          title: t(
            'userManagement.userGovernance.toasts.bulkUserDeletePartial',
            '{{deleted}}/{{total}} users deleted. These stayed:',
            counts,
          ),
          text: reasons.join('\n'),
          duration: noticeTime,
        })
      },
      onSettled: refresh,
    }),
    saveProfile: useMutation({
      mutationFn: ({ user, profile }: { user: Account; profile: Partial<Record<ProfileField, string | null>> }) =>
        saveUserProfile(user, profile),
      meta: { failureTitle: t('profile.notSaved', 'The profile could not be saved') },
      // Returning `refresh` keeps the mutation pending until the lists are up to date, so the
      // profile dialog doesn't close over old values.
      onSuccess: () => {
        showToast({ title: t('profile.saved', 'User profile updated') })
        return refresh()
      },
    }),
  }
}
