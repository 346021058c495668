/*
 * Fills the sample data with a support workspace, announcements for the learning centre and
 * support tickets sent in by Maya Okafor. Two plain lists hold the words, and the rows function
 * turns them into table rows once it is given the start. Days are counted from that start, so
 * negative ones lie in the past. Ids are made from titles and subjects, which is why these have to
 * differ within a list.
 */
import { sample, sampleId } from '~/backend/server/samples/sample'

/**
 * Read by position: the pair in link becomes cta_text and cta_url of the row, and day becomes
 * starts_at at 08:00.
 */
type News = [title: string, content: string, link: [words: string, href: string], day: number]

/** Where requests about the product stand that were answered by the people who run it. */
const support = sampleId('Zorvex Support')

/** Told in the learning centre, not over the page. */
const news: News[] = [
  [
    'Answers beside your work',
    'Press the question mark in the top bar and ask how something is done. The steps stay open while you follow them.',
    ['Plan your tasks', '/essentials/flow/dashboard'],
    -2,
  ],
  [
    'Report with a picture of the page',
    'A report takes along a picture, a recording or files, and the recent errors of the page. Its answer stands under My Support.',
    ['Open My Support', '/settings/tickets'],
    -9,
  ],
  [
    'Zorvex på norsk',
    'Choose your language under Settings › Profile, or at the foot of the sign-in page.',
    ['Open your profile', '/settings/profile'],
    -38,
  ],
]

/**
 * An answer does more than carry text: with it the ticket gets a resolved_at and resolution notes,
 * without it resolved_at is null. Nothing derives the status from it, so the two have to be kept
 * in step by hand.
 */
type Request = {
  subject: string
  text: string
  type: string
  status: string
  day: number
  answer?: string
}

/**
 * Newest first, for the ticket number is 5 - index: the first entry becomes TKT-H5 and the fifth
 * TKT-H1. A sixth entry would end at TKT-H0 unless that 5 grows with the list.
 */
const requests: Request[] = [
  {
    subject: 'Å stands before A in the list of companies',
    text: 'I sorted by name and expected Å at the end, as in Norwegian.',
    type: 'bug',
    status: 'in_progress',
    day: -1,
  },
  {
    subject: '[Idea] Print labels straight from a product',
    text: 'We copy price and glaze by hand for the fair. A label from the product would save an evening.',
    type: 'idea',
    status: 'open',
    day: -6,
  },
  {
    subject: '[Question] Can a viewer comment on a design?',
    text: 'Ida is an apprentice and should tell us what she sees, without changing anything.',
    type: 'question',
    status: 'resolved',
    day: -12,
    answer: 'Yes. Share the design with her and choose "Can comment".',
  },
  {
    subject: 'Amounts lost their cents in an export',
    text: 'The price list showed 24 in place of 24.50.',
    type: 'bug',
    status: 'resolved',
    day: -31,
    answer: 'Mended. Export the list again, and the cents are there.',
  },
  {
    subject: '[Question] How long are deleted files kept?',
    text: 'Freya deleted a folder by mistake last month.',
    type: 'question',
    status: 'closed',
    day: -54,
    answer: 'Thirty days. The folder was restored from the bin.',
  },
]

export default sample({
  // An answered ticket is updated and resolved one day after it came in: with day -12 it is
  // created on day -12 at 10:20 and resolved on day -11 at 14:05. An unanswered one is updated on
  // its own day.
  rows: (start) => ({
    workspaces: [{ id: support, name: 'Zorvex Support', slug: 'zorvex-support', brand_slug: 'zorvex' }],
    platform_announcements: news.map(([title, content, [cta_text, cta_url], day]) => ({
      id: sampleId(title),
      title,
      content,
      type: 'feature',
      display_mode: 'whats_new',
      delivery_channels: [],
      cta_text,
      cta_url,
      starts_at: start.at(day, '08:00'),
    })),
    hub_support_tickets: requests.map(({ subject, text, type, status, day, answer }, index) => ({
      id: sampleId(subject),
      workspace_id: support,
      created_by: sampleId('Maya Okafor'),
      ticket_number: `TKT-H${5 - index}`,
      subject,
      description: text,
      status,
      priority: 'medium',
      category: type === 'bug' ? 'feedback' : 'support',
      channel: 'application',
      source: 'feedback',
      customer_name: 'Maya Okafor',
      customer_email: 'maya@halden.example',
      created_at: start.at(day, '10:20'),
      updated_at: start.at(answer ? day + 1 : day, '14:05'),
      resolved_at: answer ? start.at(day + 1, '14:05') : null,
      custom_fields: { feedback_type: type, ...(answer && { resolution_notes: answer }) },
    })),
  }),
})
