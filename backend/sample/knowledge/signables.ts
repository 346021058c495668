import { drawnName } from '~/backend/sample/legal/envelopes/drawnName'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { fillSignable, type SignableField } from '~/packages/core/knowledge/signableDocument'

const bilal = sampleId('Bilal Khan')
const template = sampleId('Signable template Kiln safety')

const text = `<p>Nobody works at the kilns alone.</p><blockquote>Above 120 degrees the door stays shut.</blockquote>
<h2>When the alarm rings</h2><ol><li>Close the gas</li><li>Ring Bilal, then Tomas</li><li>Wait outside</li></ol>
<h2>For visitors</h2><p>I, {{client_name}}, have read these rules and stay with my guide.</p><p>{{signature}}</p>`

const fields: SignableField[] = [
  { id: 'placeholder-0', key: 'client_name', label: 'client name', type: 'text', required: true },
  { id: 'placeholder-1', key: 'signature', label: 'Signature', type: 'signature', required: true },
]

type Status = 'sent' | 'viewed' | 'signed' | 'expired'
const recipients: [name: string, email: string, company: string, status: Status, daysAgo: number][] = [
  ['Erik Brevik', 'erik@brevik.example', 'Brevik Shipping', 'signed', 12],
  ['Ingrid Solberg', 'ingrid@nordhem.example', 'Nordhem Living', 'viewed', 4],
  ['Henrik Dahl', 'henrik@nordhem.example', 'Nordhem Living', 'sent', 3],
  ['Paolo Marés', 'paolo@mares.example', 'Hotel Marés', 'expired', 40],
]

const idOf = (name: string) => sampleId(`Kiln safety for ${name}`)

/** Rules of the studio that visitors sign before they come. */
export default sample({
  rows: (start) => ({
    signable_templates: [
      {
        id: template,
        workspace_id: halden,
        created_by: bilal,
        created_at: start.at(-45, '11:20'),
        name: 'Kiln safety',
        description: 'For everybody who visits the kilns',
        html_content: text,
        placeholders: fields,
        category: 'policy',
        source_page_id: sampleId('Wiki page Kiln safety'),
      },
    ],
    signable_requests: recipients.map(([name, email, company, status, daysAgo]) => ({
      id: idOf(name),
      workspace_id: halden,
      created_by: bilal,
      created_at: start.at(-daysAgo, '09:30'),
      template_id: template,
      contact_id: sampleId(name),
      document_name: 'Kiln safety',
      recipient_name: name,
      recipient_email: email,
      recipient_company: company,
      placeholder_values: { client_name: name },
      placeholders: fields,
      html_content: fillSignable(text, fields, { client_name: name }),
      valid_until: start.day(30 - daysAgo),
      status,
      sent_at: start.at(-daysAgo, '09:31'),
      ...(status === 'signed' && {
        signed_at: start.at(1 - daysAgo, '08:15'),
        answers: { signature: drawnName(name) },
      }),
    })),
    signable_request_events: recipients.flatMap(([name, , , status, daysAgo]) => {
      const common = { request_id: idOf(name), workspace_id: halden }
      const hasLooked = status === 'viewed' || status === 'signed'
      return [
        { ...common, kind: 'sent', created_by: bilal, created_at: start.at(-daysAgo, '09:31') },
        ...(hasLooked ? [{ ...common, kind: 'viewed', created_at: start.at(1 - daysAgo, '08:12') }] : []),
        ...(status === 'signed' ? [{ ...common, kind: 'signed', created_at: start.at(1 - daysAgo, '08:15') }] : []),
      ]
    }),
  }),
  async afterwards(sql) {
    // Makes the signed paper.
    await sql.query(
      `select internal.run_later('finish-signable', jsonb_build_object('id', id), key => id::text) from signable_requests
       where workspace_id = $1 and status = 'signed'`,
      [halden],
    )
  },
})
