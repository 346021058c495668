import { randomUUID } from 'node:crypto'
import * as v from 'valibot'
import { composeMail } from '~/backend/functions/mail/sending/composeMail'
import { mailToSend } from '~/backend/functions/mail/sending/mailToSend'
import { storeMail } from '~/backend/functions/mail/sending/storeMail'
import { automationApp, AutomationProblem } from '~/backend/server/automations/automationApp'
import { deliverMail } from '~/backend/server/mail/deliverMail'
import { html } from '~/backend/server/pages/html'

export default automationApp({
  name: 'Mail',
  icon: 'mail',
  order: 60,
  app: 'email',
  actions: {
    send_mail: {
      name: 'Send a mail',
      text: 'From the mailbox of whoever switched the automation on',
      icon: 'mail',
      settings: [
        { key: 'to', label: 'To', type: 'text', required: true },
        { key: 'subject', label: 'Subject', type: 'text', required: true },
        { key: 'body', label: 'Text', type: 'long_text', required: true },
      ],
      async run({ sql, workspaceId, personId, record, address, text }) {
        const [mailbox] = await sql.query<{ id: string }>('select id from my_mailboxes($1) limit 1', [workspaceId])
        if (!mailbox) throw new AutomationProblem('no_mailbox')
        const bodyText = text('body')
        const { success, output } = v.safeParse(mailToSend, {
          workspaceId,
          mailboxId: mailbox.id,
          requestId: randomUUID(),
          // What a record says is one address or none, never several.
          to: [text('to')],
          subject: text('subject').replace(/[\r\n]+/g, ' '),
          bodyText,
          bodyHtml: bodyText
            .split('\n')
            .map((line) => html`<p>${line}</p>`.markup)
            .join(''),
          record: record?.kind === 'deal' ? { dealId: record.id } : {},
        })
        if (!success) throw new AutomationProblem('no_address')
        const composed = await composeMail(sql, output, personId, address)
        return {
          async afterwards(service) {
            await storeMail(service, { ...composed, isAutomatic: true }, personId)
            await deliverMail(service, output.requestId)
          },
        }
      },
    },
  },
})
