/*
 * Fills a sent campaign with its recipients, a draft, and a telephone region that is still
 * switched off. The list of readers feeds both the recipient rows and the totals on the campaign,
 * so the two agree without numbers typed by hand. Times build up in order: created, started, sent,
 * then opened, clicked and unsubscribed.
 */
import { sample, sampleId } from '~/backend/server/samples/sample'

/**
 * Kept in a constant because the campaign uses it as its id and each recipient row as its
 * `campaign_id`.
 */
const letter = sampleId('Platform campaign: offline')

/**
 * The totals pick fields by position, with commas for those they skip. A new field therefore
 * belongs at the end, or the counts would read the wrong one.
 */
type Reader = [name: string, email: string, opened: boolean, clicked: boolean, left?: boolean]

/**
 * Gives 5 recipients, 4 opened, 2 clicked and 1 unsubscribed. Erik Brevik opened the mail and left
 * without a click.
 */
const readers: Reader[] = [
  ['Maya Okafor', 'maya@halden.example', true, true],
  ['Jonas Lind', 'jonas@halden.example', true, false],
  ['Priya Raman', 'priya@halden.example', true, true],
  ['Samir Haddad', 'samir@halden.example', false, false],
  ['Erik Brevik', 'erik@brevik.example', true, false, true],
]
/**
 * Takes any result that counts as true, so a reader whose `left` is missing is not counted as
 * gone.
 */
const count = (is: (reader: Reader) => unknown) => readers.filter(is).length

/** What the platform wrote to many, and a country that is still to come. */
export default sample({
  // `user_id` is derived from the full name, so a reader has to be spelled as where the account is
  // made. The placeholder in the subject stays unfilled in the stored text.
  rows: (start) => ({
    platform_campaigns: [
      {
        id: letter,
        name: 'Work without a connection',
        subject: 'Take your work along, {{first_name}}',
        html_content:
          '<p>Download a workspace before you travel. What you change is sent when you are back.</p><p><a href="https://zorvex.example/offline">Choose workspaces</a></p>',
        status: 'sent',
        is_queued: true,
        recipient_count: readers.length,
        queued_count: readers.length,
        sent_count: readers.length,
        open_count: count(([, , opened]) => opened),
        click_count: count(([, , , clicked]) => clicked),
        unsubscribe_count: count(([, , , , left]) => left),
        started_by: sampleId('Robin Falk'),
        created_by: sampleId('Robin Falk'),
        created_at: start.at(-5, '09:00'),
        started_at: start.at(-4, '09:00'),
        sent_at: start.at(-4, '09:01'),
      },
      {
        id: sampleId('Platform campaign: draft'),
        name: 'New prices from next year',
        subject: 'What changes for you next year',
        html_content: '<p>We tell owners first.</p>',
        audience: 'admins',
        created_by: sampleId('Robin Falk'),
        created_at: start.at(-1, '15:20'),
      },
    ],
    platform_campaign_recipients: readers.map(([full_name, email, opened, clicked, left]) => ({
      id: sampleId(`Platform mail to ${email}`),
      campaign_id: letter,
      user_id: sampleId(full_name),
      email,
      full_name,
      status: 'sent',
      sent_at: start.at(-4, '09:00'),
      opened_at: opened ? start.at(-4, '10:12') : null,
      clicked_at: clicked ? start.at(-4, '10:13') : null,
      unsubscribed_at: left ? start.at(-4, '10:14') : null,
    })),
    platform_telecom_regions: [
      {
        id: sampleId('Telecom region: Iceland'),
        country_code: 'IS',
        country_name: 'Iceland',
        country_emoji: '🇮🇸',
        phone_prefix: '+354',
        phone_format_example: '+354 555 0123',
        phone_format_hint: 'Seven digits after the prefix',
        is_enabled: false,
      },
    ],
  }),
})
