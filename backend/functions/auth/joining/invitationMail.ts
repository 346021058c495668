import { fullAddress } from '~/backend/server/mail/fullAddress'
import type { Message } from '~/backend/server/outbox/sendMessage'
import { html } from '~/backend/server/pages/html'
import { mailButton } from '~/packages/core/mail/mailButton'
import { normalizeRole, roleLabels } from '~/packages/core/rights/roles'
import type { Translate } from '~/packages/core/translations'

type Words = {
  /** In the language of the reader, where an account or a contact names it, else of the inviter. */
  t: Translate
  to: string
  workspace_id: string
  workspace: string
  inviter: string
  /** Where the inviter reads answers. */
  answersTo?: string
  /** A standard role, or the name of one of the workspace's own. */
  role: string
  message?: string | null
  banner_url?: string | null
  href: string
  /** The invitation itself, whose sender hears if the mail does not arrive. */
  id?: string
}

/** The mail of an invitation, with the inviter's note and picture. */
export function invitationMail({
  t,
  to,
  workspace_id,
  workspace,
  inviter,
  answersTo,
  role,
  message,
  banner_url,
  href,
  id,
}: Words): Message {
  const standard = normalizeRole(role)
  const label = standard && roleLabels[standard]
  const subject = t('notices:invitation', '{{inviter}} invites you to {{workspace}}', { inviter, workspace })
  const open = t('notices:invitationOpen', 'Open invitation')
  const offer = t(
    'notices:invitationText',
    'You are invited to work with {{workspace}} in Zorvex. Your role: {{role}}. The invitation is open for a week.',
    { workspace, role: label ? t(label.key, label.english) : role },
  )
  const designed = html`${banner_url && html`<img src="${banner_url}" alt="" style="max-width:100%;border-radius:12px" />`}
    <h1 style="font:600 22px sans-serif">${subject}</h1>
    ${message && html`<blockquote style="white-space:pre-line;margin:0 0 16px">${message}</blockquote>`}
    <p>${offer}</p>`
  return {
    kind: 'mail',
    to,
    workspace_id,
    isOfPlatform: true,
    invitation: id,
    ...(answersTo && { headers: { to, 'reply-to': fullAddress(inviter, answersTo) } }),
    subject,
    text: message ? `${message}\n\n${offer}` : offer,
    html: `<div style="font:16px/1.5 sans-serif;max-width:560px">${designed.markup}<p>${mailButton({ label: open, href })}</p></div>`,
    link: { label: open, href },
  }
}
