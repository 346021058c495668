/*
 * Builds the sample rows for mail campaigns: the campaigns, who got them, what came back, and the
 * consents of the people reached. `recipientRows` first turns each past campaign into recipients,
 * and the counts, the answers in the mailbox and the consents are then derived from those same
 * rows, so that they agree. One more campaign, for the list from segments.ts, has no recipients
 * yet. Once the rows are in place, `afterwards` plans the scheduled campaign and counts its people
 * in the database.
 */
import { contactRows } from '~/backend/sample/growth/customers/contacts'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { messageHtml } from '~/packages/core/marketing/campaignMail'
import { visitorsList } from './segments'

const autumn = `Hello {{contact.first_name}},

You held them at the fair, still unnamed. Now they have names and prices: Moss, Ember, Fjord, Oat and Smoke. All five go in the dishwasher, and all five fit the bowls you have.

Order before June 12, and they stand on your shelves in September.

See the glazes: https://halden.example/glazes/autumn

Priya, Halden Ceramics`

/**
 * The double braces are plain text here, since a template literal fills in only what follows a
 * dollar sign. The placeholder thus reaches the message unchanged.
 */
const note = (text: string, path: string) =>
  `Hello {{contact.first_name}},\n\n${text}\n\nhttps://halden.example/${path}\n\nPriya, Halden Ceramics`

/**
 * What a campaign needs to have its rows worked out. Some figures are counts and others are shares
 * of a hundred, so mind which is which.
 */
type Past = {
  name: string
  subject: string
  message: string
  /** Days from the first start. */
  day: number
  /**
   * Decides more than the label: a scheduled one gets no recipients, and only a sent one gets a
   * `sent_at`.
   */
  status: 'sent' | 'paused' | 'scheduled'
  /**
   * The most recipients it can get. If there are fewer readers, there are fewer rows.
   */
  people: number
  /**
   * The first so many recipients have got the mail, and the rest wait. The paused campaign has 60
   * of 214.
   */
  sent: number
  /** Of a hundred who got it. */
  opened: number
  /**
   * A share of a hundred, like `opened`.
   */
  clicked: number
  /**
   * A plain number of people, not a share. It goes into `unsubscribe_count` as it is.
   */
  left: number
}

const past: Past[] = [
  {
    name: 'Winter tableware',
    subject: 'Plates for long evenings',
    message: note('The winter service is back in stock, in two sizes more than last year.', 'winter'),
    day: -120,
    status: 'sent',
    people: 188,
    sent: 188,
    opened: 42,
    clicked: 7,
    left: 2,
  },
  {
    name: 'Seconds sale',
    subject: 'Small flaws, half the price',
    message: note('Once a year we clear the shelf of everything that is not quite round.', 'seconds'),
    day: -86,
    status: 'sent',
    people: 204,
    sent: 204,
    opened: 55,
    clicked: 14,
    left: 1,
  },
  {
    name: 'Spring fair invitation',
    subject: 'Come and see us in Oslo, {{contact.first_name}}',
    message: note('We are at the spring fair, stand 12, with five glazes that nobody has seen yet.', 'fair'),
    day: -58,
    status: 'sent',
    people: 212,
    sent: 212,
    opened: 48,
    clicked: 9,
    left: 3,
  },
  {
    name: 'Thank you for coming',
    subject: 'It was good to meet you',
    message: note('Here is the price list that we promised you at the fair.', 'prices'),
    day: -38,
    status: 'sent',
    people: 81,
    sent: 81,
    opened: 39,
    clicked: 6,
    left: 0,
  },
  {
    name: 'Made to order',
    subject: 'Your own colour, from 200 pieces',
    message: note('Send us a colour, and we send you three test tiles within two weeks.', 'made-to-order'),
    day: -3,
    status: 'paused',
    people: 214,
    sent: 60,
    opened: 31,
    clicked: 5,
    left: 0,
  },
  {
    name: 'Studio open day',
    subject: 'Open day at the studio',
    message: note('Come by on Saturday between 11 and 16. The kiln is warm, and so is the coffee.', 'open-day'),
    day: 7,
    status: 'scheduled',
    people: 120,
    sent: 0,
    opened: 0,
    clicked: 0,
    left: 0,
  },
]

const own = { workspace_id: halden, created_by: sampleId('Priya Raman') }
const sender = { from_email: 'hello@halden.example', from_name: 'Halden Ceramics' }

/** What the first readers of "Thank you for coming" wrote back. */
const answers = [
  'Lovely, thank you. Could you add the oat glaze to our next order?',
  'Thanks. The prices look fine, and we come back to you after the board has met.',
  'It was good to meet you, too. Do you ship to the north before Christmas?',
]
/**
 * True for the first three recipients of that one campaign. It is found by its name, which
 * therefore has to stay the same here and in `past`.
 */
const isAnswered = ({ name }: Past, index: number) => name === 'Thank you for coming' && index < answers.length
/**
 * Used for the recipient's `answer_id` and for the id of the mail itself, which is what ties the
 * two together.
 */
const answerId = (index: number) => sampleId(`Answer ${index} to Thank you for coming`)

/** Spread over the recipients, so that the first names do not all do the same. */
const isAmong = (index: number, of: number, share: number) => (index * 37) % of < Math.round((of * share) / 100)

function recipientRows(campaign: Past, start: SampleStart) {
  const { others, named } = contactRows(start)
  // The named contacts come first, so they turn up in each campaign that has recipients. They are
  // not filtered, so each of them needs an email.
  const readers = [...named, ...others.filter((one) => one.email && one.email_marketing_status === 'subscribed')]
  // Those of a scheduled one are looked up when its day has come.
  return readers.slice(0, campaign.status === 'scheduled' ? 0 : campaign.people).map((person, index) => {
    // Shares are taken of those who were sent the mail, not of all recipients, so somebody who
    // still waits can neither open nor click.
    const isSent = index < campaign.sent
    const hasClicked = isSent && isAmong(index, campaign.sent, campaign.clicked)
    // A click counts as an opening as well, so no row shows a click without one.
    const hasOpened = hasClicked || (isSent && isAmong(index, campaign.sent, campaign.opened))
    // Opening hours run from 10:24 to 18:24, after the mail left at 09:00, and a click follows two
    // minutes later. Answers come the next morning at 08:40, 07:40 and 06:40. Both patterns need a
    // single digit, which `index % 9` and the three answers keep to.
    return {
      id: sampleId(`${campaign.name} to ${person.id}`),
      campaign_id: sampleId(campaign.name),
      workspace_id: halden,
      contact_id: person.id,
      email: person.email!.toLowerCase(),
      full_name: `${person.first_name} ${person.last_name}`,
      status: isSent ? 'sent' : 'waiting',
      sent_at: isSent ? start.at(campaign.day, '09:00') : null,
      opened_at: hasOpened ? start.at(campaign.day, `1${index % 9}:24`) : null,
      clicked_at: hasClicked ? start.at(campaign.day, `1${index % 9}:26`) : null,
      answered_at: isAnswered(campaign, index) ? start.at(campaign.day + 1, `0${8 - index}:40`) : null,
      answer_id: isAnswered(campaign, index) ? answerId(index) : null,
    }
  })
}

export default sample({
  rows: (start) => {
    // Worked out once and read by the tables below. Making the rows anew for each table would
    // invite counts that differ from them.
    const sent = past.map((campaign) => ({ campaign, recipients: recipientRows(campaign, start) }))
    // The place in this list must equal the recipient's index, because `answerId` and `answers`
    // are looked up by it. That holds while one campaign alone has answers and they come from its
    // first recipients.
    const answered = sent.flatMap(({ recipients }) => recipients.filter(({ answered_at }) => answered_at))
    // The same reader gets several campaigns, but a consent takes its id from the address, so each
    // address may occur once. Lower case was applied before, so spelling does not make two of one.
    const addresses = new Set(sent.flatMap(({ recipients }) => recipients.map(({ email }) => email)))
    // `Math.min(day, 0)` keeps the start and the creation in the past: a campaign for day 7 was
    // started on day -1, and one of day -58 on day -59. Openings, clicks and answers are counted
    // from the recipients, while `left` is taken over.
    return {
      hub_email_campaigns: [
        {
          ...own,
          ...sender,
          id: sampleId('Autumn glazes'),
          name: 'Autumn glazes',
          subject: 'Five new glazes for autumn',
          message: autumn,
          html_content: messageHtml(autumn),
          audience: 'list',
          list_id: visitorsList,
          created_at: start.at(-1, '15:40'),
        },
        ...sent.map(
          ({ campaign: { name, subject, message, day, status, left, people, sent: sent_count }, recipients }) => ({
            ...own,
            ...sender,
            id: sampleId(name),
            name,
            subject,
            message,
            html_content: messageHtml(message),
            status,
            audience: 'everyone',
            has_recipients: status !== 'scheduled',
            recipient_count: status === 'scheduled' ? people : recipients.length,
            sent_count,
            open_count: recipients.filter(({ opened_at }) => opened_at).length,
            click_count: recipients.filter(({ clicked_at }) => clicked_at).length,
            unsubscribe_count: left,
            answer_count: recipients.filter(({ answered_at }) => answered_at).length,
            scheduled_at: status === 'scheduled' ? start.at(day, '09:00') : null,
            started_at: start.at(Math.min(day, 0) - 1, '16:00'),
            started_by: sampleId('Priya Raman'),
            sent_at: status === 'sent' ? start.at(day, '09:04') : null,
            created_at: start.at(Math.min(day, 0) - 2, '14:10'),
          }),
        ),
      ],
      mail_threads: answered.map((_, index) => ({
        id: sampleId(`Mail thread answer ${index}`),
        workspace_id: halden,
        mailbox_id: sampleId('Mailbox hello'),
        subject: 'It was good to meet you',
      })),
      mail_messages: answered.map(({ email, full_name, answered_at }, index) => ({
        id: answerId(index),
        workspace_id: halden,
        mailbox_id: sampleId('Mailbox hello'),
        thread_id: sampleId(`Mail thread answer ${index}`),
        folder: 'archive',
        subject: 'Re: It was good to meet you',
        from_name: full_name,
        from_address: email,
        to_addresses: [{ email: 'hello@halden.example' }],
        body_text: answers[index],
        body_preview: answers[index],
        received_at: answered_at!,
        sent_at: answered_at,
        is_read: true,
        message_id_header: `<${answerId(index)}@mail.example>`,
      })),
      hub_sender_addresses: [
        {
          ...own,
          id: sampleId('Sender news@halden.example'),
          email: 'news@halden.example',
          name: 'News from Halden',
          reply_to: 'hello@halden.example',
        },
      ],
      hub_campaign_recipients: sent.flatMap(({ recipients }) => recipients),
      hub_campaign_send_progress: sent.map(({ campaign: { name, status, people, sent: done } }) => ({
        campaign_id: sampleId(name),
        workspace_id: halden,
        status,
        total: people,
        sent: done,
      })),
      hub_marketing_consents: [...addresses].map((email) => ({
        id: sampleId(`Consent of ${email}`),
        workspace_id: halden,
        email,
        status: 'subscribed',
      })),
    }
  },
  // It leaves by the same way as all others.
  afterwards: async (sql) => {
    // Reads the time and the id from the rows, so the scheduled campaign has to be stored already.
    // With none scheduled, the query does nothing.
    await sql.query(
      `select internal.run_later('send-campaign', jsonb_build_object('campaign_id', id), scheduled_at, id::text)
       from hub_email_campaigns where workspace_id = $1 and status = 'scheduled'`,
      [halden],
    )
    // Replaces the 120 from `past` by the number of people whom the database finds for the
    // campaign and does not leave out.
    await sql.query(
      `update hub_email_campaigns c set recipient_count = (select count(*) from internal.people_of(c) where left_out is null)
       where workspace_id = $1 and status = 'scheduled'`,
      [halden],
    )
  },
})
