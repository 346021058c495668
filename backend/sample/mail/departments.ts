import { recordsOf } from '~/backend/functions/mail/domains/records'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/** A domain that nobody has published yet, and the farewell to Slack. */
export default sample({
  rows: (start) => ({
    email_domains: [
      {
        id: sampleId('Domain halden.example'),
        workspace_id: halden,
        domain: 'halden.example',
        dns_records: recordsOf('halden.example', 'mail.zorvex.example', 'z4f2a91c', 'MIIBIjANBgkqhkiG9w0BAQEFAAOCAQ8A'),
        created_by: sampleId('Samir Haddad'),
        created_at: start.at(-2, '10:15'),
      },
    ],
    activity_log: [
      {
        id: sampleId('Slack removed'),
        workspace_id: halden,
        user_id: sampleId('Samir Haddad'),
        action: 'connection_removed',
        details: {
          category: 'settings',
          entity_type: 'connection',
          entity_id: 'slack',
          entity_name: 'Slack',
          account: 'Halden Ceramics',
        },
        created_at: start.at(-20, '11:40'),
      },
    ],
  }),
})
