import { halden, sample, sampleId } from '~/backend/server/samples/sample'

type Asked = {
  subject: string
  from: [name: string, address: string]
  at: [day: number, clock: string]
  text: string
  sure?: number
  summary?: string
  company?: string
  /** Why it is no request. */
  reason?: string
}

const asked: Asked[] = [
  {
    subject: 'Plates for our new restaurant in Bergen',
    from: ['Sunniva Moe', 'sunniva@bryggeriet.example'],
    at: [0, '07:20'],
    text: 'Hello,\n\nwe open in May with 70 seats and need 240 plates in two sizes, and bowls for soups. Could you send us a quote, and two samples in moss?\n\nSunniva Moe, Bryggeriet',
    sure: 0.92,
    summary: 'Opens in May with 70 seats and wants a quote for 240 plates and soup bowls, with two samples in moss.',
    company: 'Bryggeriet',
  },
  {
    subject: 'Do you deliver to Denmark?',
    from: ['Jens Holst', 'jens@klitgaarden.example'],
    at: [-1, '15:45'],
    text: 'Hi there,\n\nI saw your cups at a friend’s house. Do you sell to guesthouses in Denmark, and is there a price list?\n\nJens',
    sure: 0.64,
    summary: 'Runs a guesthouse in Denmark and asks for a price list.',
    company: 'Klitgaarden',
  },
  {
    subject: 'Your listing expires soon',
    from: ['Design Directory', 'news@designdirectory.example'],
    at: [-2, '06:10'],
    text: 'Renew your listing today and be found by ten thousand buyers.',
    reason: 'newsletter',
  },
]

/** What came to the address of the sales team. */
export default sample({
  rows: (start) => {
    const mails = asked.map((mail) => {
      const time = start.at(mail.at[0], mail.at[1])
      // Mail of today has come already, however early the first start is.
      const received_at = Date.parse(time) < Date.now() ? time : new Date(Date.now() - 20 * 60_000).toISOString()
      return { ...mail, id: sampleId(`Sales mail ${mail.subject}`), received_at }
    })
    const own = { workspace_id: halden }
    const mailbox_id = sampleId('Mailbox hello')
    const threadOf = ({ subject }: Asked) => sampleId(`Mail thread sales ${subject}`)
    return {
      mail_threads: mails.map((mail) => ({ ...own, id: threadOf(mail), mailbox_id, subject: mail.subject })),
      mail_messages: mails.map((mail) => ({
        ...own,
        id: mail.id,
        mailbox_id,
        thread_id: threadOf(mail),
        folder: 'inbox',
        subject: mail.subject,
        from_name: mail.from[0],
        from_address: mail.from[1],
        to_addresses: [{ email: 'hello@halden.example' }],
        body_text: mail.text,
        body_preview: mail.text.replace(/\s+/g, ' ').slice(0, 180),
        received_at: mail.received_at,
        sent_at: mail.received_at,
        focused: !mail.reason,
        ai_category: mail.reason,
        wants_reply: !mail.reason,
        message_id_header: `<${mail.id}@mail.example>`,
      })),
      hub_sales_intake: mails.map((mail) => ({
        ...own,
        id: sampleId(`Intake ${mail.subject}`),
        message_id: mail.id,
        message_id_header: `<${mail.id}@mail.example>`,
        subject: mail.subject,
        from_name: mail.from[0],
        from_address: mail.from[1],
        body_text: mail.text,
        received_at: mail.received_at,
        status: mail.reason ? 'dismissed' : 'new',
        error: mail.reason,
        confidence: mail.sure,
        summary: mail.summary,
        company_name: mail.company,
        company_domain: mail.from[1].split('@')[1],
        created_at: mail.received_at,
      })),
    }
  },
})
