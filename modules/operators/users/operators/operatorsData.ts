/*
 * Reads the operators and holds the writes that the row menu and the dialogs set off. Apart from
 * addOperator, each write acts first and notes it in the activity log afterwards, so a step that
 * throws leaves no note of something that did not happen.
 */
import { logPlatformUserActivity } from '~/packages/core/activity/auditLogs'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { refusal } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import { translations } from '~/packages/core/translations'
import type { PlatformRole } from '~/modules/operators/services/platformRoles'
import { changeRow, deleteRow } from '~/shared/records/changeRow'

export const operatorsQuery = backendQuery(['platform-operators'], () => backendClient.rpc('platform_operators'))

/**
 * Taken from the result of the query, so the row type follows what the database function returns.
 * NonNullable is needed because queryFn is optional in its type.
 */
export type Operator = Awaited<ReturnType<NonNullable<typeof operatorsQuery.queryFn>>>[number]

/** What was done to an operator's access. */
const note = ({ user_id, user_email }: Pick<Operator, 'user_id' | 'user_email'>, action: string, details = {}) =>
  logPlatformUserActivity(backendClient, {
    targetUserId: user_id,
    action,
    details: { email: user_email, ...details },
  })

export async function sendPlatformPasswordReset(operator: Operator): Promise<void> {
  // Outside a component no hook can supply t, so it comes from translations, and the keys name
  // their namespace with admin: themselves.
  const { t } = translations
  const { user_email: email } = operator
  if (!email) throw refusal(t('admin:toasts.userHasNoEmail', 'User has no email address'))
  const { error } = await callFunction('request-password-reset', { email })
  // Throwing here comes before the note, so no sent email is logged for an account that has no
  // password.
  if (error === 'oauth_only') {
    throw refusal(t('admin:toasts.signsInElsewhere', 'They sign in with another service and have no password'))
  }
  await note(operator, 'password_reset_email_sent')
}

type Sections = { platformUser: Operator; sectionStates: Record<string, boolean> }

/** Says which entries of the console somebody sees: true for a visible one. */
export async function saveNavSections({ platformUser, sectionStates }: Sections): Promise<void> {
  const { t } = translations
  if (!platformUser.user_id) {
    throw refusal(t('admin:toasts.userNotOnThisShard', 'This user does not exist on the current region.'))
  }
  const sections = { p_user_id: platformUser.user_id, p_sections: sectionStates }
  await backendClient.rpc('set_nav_sections', sections).throwOnError()
  // Turns the map back into a list for the log: { '/a': true, '/b': false } gives ['/b'].
  const hidden = Object.keys(sectionStates).filter((section) => !sectionStates[section])
  await note(platformUser, 'nav_permissions_updated', { hidden })
}

export async function changeOperatorRole(operator: Operator, role: PlatformRole): Promise<void> {
  await changeRow('platform_users', operator.id, { role })
  await note(operator, 'operator_role_changed', { role })
}

export async function removeOperator(operator: Operator): Promise<void> {
  // The note uses only the operator object in hand, so it can still be written once the row is
  // gone.
  await deleteRow('platform_users', operator.id)
  await note(operator, 'operator_removed')
}

export async function addOperator(email: string, role: PlatformRole): Promise<void> {
  await backendClient.rpc('add_operator', { p_email: email, p_role: role }).throwOnError()
}
