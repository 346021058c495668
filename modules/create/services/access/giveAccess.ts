import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'

/** Lets a colleague read a project that was closed to them. */
export async function giveAccess(projectId: string, personId: string): Promise<void> {
  const found = backendClient.from('profiles').select('email').eq('user_id', personId)
  const { data } = await found.single().throwOnError()
  await callFunction('grant-design-access', {
    design_id: projectId,
    email: data.email ?? '',
    principalUserId: personId,
    role: 'viewer',
    notify: false,
  })
}
