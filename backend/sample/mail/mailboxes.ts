import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const people = [
  ['Maya Okafor', 'maya'],
  ['Jonas Lind', 'jonas'],
  ['Priya Raman', 'priya'],
  ['Samir Haddad', 'samir'],
  ['Aiko Maeda', 'aiko'],
  ['Elin Berg', 'elin'],
  ['Leila Hassan', 'leila'],
  ['Oskar Nyman', 'oskar'],
  ['Nadia Rossi', 'nadia'],
  ['Freya Holm', 'freya'],
  ['Marco Conti', 'marco'],
  ['Bilal Khan', 'bilal'],
  ['Tomas Novak', 'tomas'],
  ['Ida Solheim', 'ida'],
] as const

/** Some read mail at another address than that with which they sign in. */
const addresses: Record<string, string | undefined> = {
  bilal: 'bilal.khan',
  nadia: 'nadia.rossi',
  tomas: 'tomas.novak',
}

const shared = [
  ['hello', 'Halden Ceramics', 'sales'],
  ['support', 'Halden Ceramics Support', 'support'],
  ['orders', 'Halden Ceramics Orders', 'support'],
] as const

const mailboxId = (name: string) => sampleId(`Mailbox ${name}`)
const mailbox = (name: string, display_name: string, created_at: string) => ({
  id: mailboxId(name),
  workspace_id: halden,
  email_address: `${addresses[name] ?? name}@halden.example`,
  display_name,
  created_at,
  created_by: sampleId('Samir Haddad'),
})

/** A mailbox for each person and three of the team, signatures, and a line that stands below everybody's mail. */
export default sample({
  rows: (start) => ({
    mail_mailboxes: [
      ...people.map(([name, login]) => ({
        ...mailbox(login, name, start.at(-400, '10:30')),
        mailbox_type: 'hosted',
        user_id: sampleId(name),
      })),
      ...shared.map(([login, name]) => ({ ...mailbox(login, name, start.at(-400, '10:30')), mailbox_type: 'shared' })),
    ],
    mail_aliases: [
      {
        id: sampleId('Further address of hello'),
        workspace_id: halden,
        email_address: 'post@halden.example',
        mailbox_id: mailboxId('hello'),
        created_by: sampleId('Samir Haddad'),
      },
    ],
    mail_groups: [
      {
        id: sampleId('Mail group Kilns'),
        workspace_id: halden,
        name: 'Kilns',
        email_address: 'kilns@halden.example',
        description: 'Everybody who fires, and who mends the kilns',
        member_ids: ['Jonas Lind', 'Aiko Maeda', 'Elin Berg', 'Oskar Nyman', 'Marco Conti'].map((name) =>
          sampleId(name),
        ),
        external_members: ['kiln@brennverk.example'],
        created_by: sampleId('Samir Haddad'),
      },
    ],
    workspace_department_mailboxes: shared.map(([login, , department]) => ({
      id: sampleId(`Department mailbox ${login}`),
      workspace_id: halden,
      department,
      mailbox_id: mailboxId(login),
      is_primary: login !== 'orders',
      created_by: sampleId('Samir Haddad'),
    })),
    mail_audit_log: shared.map(([login, , department], index) => ({
      id: sampleId(`Department mailbox ${login}, given`),
      workspace_id: halden,
      actor_id: sampleId('Samir Haddad'),
      mailbox_id: mailboxId(login),
      action: 'department_assigned',
      metadata: { department, is_primary: login !== 'orders' },
      created_at: start.at(-20, `10:1${index}`),
    })),
    workspace_signature_templates: [
      {
        id: sampleId('Signature of the studio'),
        workspace_id: halden,
        name: 'Studio',
        description: 'Name, job and the way to us',
        body_html:
          '<p style="margin:0"><strong>{{full_name}}</strong><br>{{job_title}}, {{company}}</p><p style="margin:8px 0 0">Fossveien 24, 0551 Oslo<br><a href="https://halden.example">halden.example</a></p>',
        created_by: sampleId('Priya Raman'),
      },
      {
        id: sampleId('Signature line of the company'),
        workspace_id: halden,
        name: 'Company line',
        description: 'Stands below everybody’s signature',
        body_html: '<p style="margin:0;color:#666;font-size:12px">Halden Ceramics AS, Oslo</p>',
        enforce_mode: 'append',
        sort_order: 1,
        created_by: sampleId('Samir Haddad'),
      },
    ],
    mail_signatures: [
      {
        id: sampleId('Signature of Maya'),
        workspace_id: halden,
        user_id: sampleId('Maya Okafor'),
        name: 'My signature',
        source_type: 'auto',
        is_default: true,
      },
      {
        id: sampleId('Short signature of Maya'),
        workspace_id: halden,
        user_id: sampleId('Maya Okafor'),
        name: 'Short',
        source_type: 'html',
        body_html: '<p style="margin:0">Maya</p>',
        sort_order: 1,
      },
    ],
  }),
})
