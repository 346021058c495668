import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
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
  await call.asService((sql) =>
    sendMessage(sql, {
      kind: 'mail',
      to: email,
      subject: `Welcome to ${workspace}`,
      text: `Hello ${name}, good to have you here. In ${workspace} your role is ${standard ? roleLabels[standard].english : role}.\n\n${sender}`,
      link: { label: `Open ${workspace}`, href: `${call.backend.address}/home${query}` },
    }),
  )
  return { sent: true }
})
