import { recordsOf } from '~/backend/functions/mail/domains/records'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/** The domain of the company, another one whose records are not all there yet, and the farewell to Slack. */
export default sample({
  rows: (start) => ({
    email_domains: [
      {
        id: sampleId('Domain halden.example'),
        workspace_id: halden,
        domain: 'halden.example',
        dns_records: recordsOf('halden.example', 'mail.zorvex.example', 'z4f2a91c', 'MIIBIjANBgkqhkiG9w0BAQEFAAOCAQ8A'),
        status: 'verified',
        spf_verified: true,
        dkim_verified: true,
        dmarc_verified: true,
        mx_verified: true,
        receives_mail: true,
        checked_at: start.at(-1, '06:00'),
        created_by: sampleId('Samir Haddad'),
        created_at: start.at(-400, '10:15'),
      },
      {
        id: sampleId('Domain halden-shop.example'),
        workspace_id: halden,
        domain: 'halden-shop.example',
        dns_records: recordsOf(
          'halden-shop.example',
          'mail.zorvex.example',
          'z81c7d02',
          'MIIBIjANBgkqhkiG9w0BAQEFAAOCAQ8A',
        ),
        spf_verified: true,
        dkim_verified: true,
        checked_at: start.at(0, '06:00'),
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
