import type { Message } from '~/backend/server/outbox/sendMessage'
import { html } from '~/backend/server/pages/html'
import { normalizeRole, roleLabels } from '~/packages/core/rights/roles'

type Words = {
  to: string
  workspace_id: string
  workspace: string
  inviter: string
  /** A standard role, or the name of one of the workspace's own. */
  role: string
  message?: string | null
  banner_url?: string | null
  href: string
}

/** The mail of an invitation, with the inviter's note and picture. */
export function invitationMail({
  to,
  workspace_id,
  workspace,
  inviter,
  role,
  message,
  banner_url,
  href,
}: Words): Message {
  const standard = normalizeRole(role)
  const offer = `You are invited to work with ${workspace} in Zorvex. Your role: ${standard ? roleLabels[standard].english : role}. The invitation is open for a week.`
  const designed = html`${banner_url && html`<img src="${banner_url}" alt="" style="max-width:100%;border-radius:12px" />`}
    <h1 style="font:600 22px sans-serif">${inviter} invites you to ${workspace}</h1>
    ${message && html`<blockquote style="white-space:pre-line;margin:0 0 16px">${message}</blockquote>`}
    <p>${offer}</p>
    <p><a href="${href}">Open invitation</a></p>`
  return {
    kind: 'mail',
    to,
    workspace_id,
    isOfPlatform: true,
    subject: `${inviter} invites you to ${workspace}`,
    text: message ? `${message}\n\n${offer}` : offer,
    html: `<div style="font:16px/1.5 sans-serif;max-width:560px">${designed.markup}</div>`,
    link: { label: 'Open invitation', href },
  }
}
