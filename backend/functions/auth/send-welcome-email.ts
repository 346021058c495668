import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { textsForPerson } from '~/backend/server/notices/inReadersLanguage'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { normalizeRole, roleLabels } from '~/packages/core/rights/roles'
import { memberForAdministrator } from './joining/memberForAdministrator'

const id = v.pipe(v.string(), v.uuid())

/** Greets a member by mail, in the name of the administrator who asks for it. */
export default edgeFunction(async (call) => {
  const { workspaceId, userId } = await readBody(call.request, v.object({ workspaceId: id, userId: id }))
  const { email, name, role, workspace, slug, sender } = await memberForAdministrator(call, workspaceId, userId)
  const standard = normalizeRole(role)
  const query = slug ? `?workspace=${encodeURIComponent(slug)}` : ''
  await call.asService(async (sql) => {
    const t = await textsForPerson(sql, userId)
    const label = standard && roleLabels[standard]
    const greeting = t(
      'notices:welcomeText',
      'Hello {{name}}, good to have you here. In {{workspace}} your role is {{role}}.',
      { name, workspace, role: label ? t(label.key, label.english) : role },
    )
    await sendMessage(sql, {
      kind: 'mail',
      to: email,
      workspace_id: workspaceId,
      isOfPlatform: true,
      subject: t('notices:welcome', 'Welcome to {{workspace}}', { workspace }),
      text: `${greeting}\n\n${sender}`,
      link: {
        label: t('notices:openWorkspace', 'Open {{workspace}}', { workspace }),
        href: `${call.backend.address}/home${query}`,
      },
    })
  })
  return { sent: true }
})
