import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const own = { workspace_id: halden, mailbox_id: sampleId('Mailbox maya') }
const nordhem = {
  contact_name: 'Ingrid Solberg',
  contact_id: sampleId('Ingrid Solberg'),
  company_id: sampleId('Nordhem Living'),
}
const ingrid = { from_name: 'Ingrid Solberg', from_address: 'ingrid@nordhem.example', ...nordhem }

/** What Maya's assistant proposes this morning, one of each common kind. */
export default sample({
  rows: (start) => {
    const propose = (kind: string, message: string, subject: string, payload: object) => ({
      ...own,
      id: sampleId(`Proposal ${kind}`),
      kind,
      message_id: sampleId(message),
      payload: { subject, ...payload },
      created_at: start.at(0, '09:20'),
    })
    return {
      mail_ea_settings: [
        { ...own, id: sampleId('Assistant of Maya'), mode: 'propose', created_by: sampleId('Maya Okafor') },
      ],
      mail_ea_runs: [
        {
          ...own,
          id: sampleId('Review of this morning'),
          status: 'done',
          reviewed_from: start.at(-1, '09:00'),
          reviewed_until: start.at(0, '09:18'),
          proposed: 6,
          created_by: sampleId('Maya Okafor'),
          created_at: start.at(0, '09:18'),
          finished_at: start.at(0, '09:20'),
        },
      ],
      mail_ea_actions: [
        propose('draft_reply', 'Mail Gift sets for members 0', 'Gift sets for members', {
          from_name: 'Museum Nordhavn',
          from_address: 'shop@nordhavn.example',
          reply_to: 'shop@nordhavn.example',
          draft_text:
            'Hello,\n\nThank you for thinking of us for the summer evening. Would you like to see the set in cobalt or in sand?\n\nKind regards,\nMaya Okafor',
        }),
        propose('flag_missed', 'Mail Glaze samples 0', 'Glaze samples', {
          from_name: 'Atelier Mori',
          from_address: 'studio@mori.example',
        }),
        propose('calendar_event', 'Mail Price list and delivery plan 7', 'Price list and delivery plan', {
          ...ingrid,
          start: start.at(2, '10:00'),
          end: start.at(2, '11:00'),
          guests: ['ingrid@nordhem.example'],
        }),
        propose('archive_junk', 'Newsletter 5', 'Kilns that save power, no. 35', {
          from_name: 'Table & Home',
          from_address: 'news@tablehome.example',
          prev_folder: 'inbox',
        }),
        propose('crm_log_email', 'Mail Price list and delivery plan 7', 'Price list and delivery plan', ingrid),
        propose('crm_update_contact', 'Mail Price list and delivery plan 7', 'Price list and delivery plan', {
          ...ingrid,
          changes: { job_title: 'Head of purchasing, all stores' },
          prev: { job_title: 'Head of purchasing' },
        }),
      ],
    }
  },
})
