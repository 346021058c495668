/*
 * Gives the sample workspaces their notifications, platform announcements, the talk below one of
 * these, a running export and an open task. The lists are written in short form, and small
 * functions that take the start turn them into rows with real times. Rows find each other through
 * ids made from names and titles, so the same text has to be used at both ends of a reference. The
 * exported rows function gathers the results under the names of their tables.
 */
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

/**
 * The same text as in workspaces.ts, so both arrive at one id for the shop.
 */
const shop = sampleId('Halden Shop')

/**
 * What an item leaves out is filled in or left empty by the notification function: no workspace
 * means Halden Ceramics, no priority means normal, and no sender leaves source_user_id undefined.
 * An item points to its target either by about, a kind and a name, or by link, a path in the app.
 */
type News = {
  from?: string
  title: string
  message: string
  type: string
  priority?: string
  about?: [kind: string, name: string]
  link?: string
  workspace?: string
  at: [day: number, clock: string]
}

/** What waits for Maya on the first morning. */
const news: News[] = [
  {
    from: 'Aiko Maeda',
    title: 'Aiko Maeda mentioned you in Autumn glazes',
    message: 'Does celadon get a page of its own? The printer asks by 16:00',
    type: 'mention',
    about: ['design', 'Autumn glazes'],
    at: [0, '07:52'],
  },
  {
    from: 'Oskar Nyman',
    title: 'Oskar Nyman mentioned you',
    message: 'Can we open at eight during the fair? I wrote down a task',
    type: 'mention',
    link: '/essentials/flow/dashboard',
    workspace: shop,
    at: [-1, '17:20'],
  },
  {
    from: 'Jonas Lind',
    title: 'Retail launch, 14 stores is in negotiation',
    message: 'Nordhem Living wants to sign this week',
    type: 'deal_moved',
    priority: 'high',
    about: ['deal', 'Retail launch, 14 stores'],
    at: [-1, '16:45'],
  },
  {
    from: 'Samir Haddad',
    title: 'Samir Haddad gave you a task',
    message: 'Agree on the price for three more stores',
    type: 'task_assigned',
    priority: 'high',
    link: '/essentials/flow/dashboard',
    at: [-1, '15:10'],
  },
  {
    title: 'Somebody asks to join Halden Ceramics',
    message: 'They used the link for the fair team',
    type: 'member_request',
    priority: 'high',
    link: '/settings/team',
    at: [-2, '11:30'],
  },
  {
    from: 'Priya Raman',
    title: 'Ingrid Solberg has a new number',
    message: 'Priya Raman changed the contact after the visit',
    type: 'contact_changed',
    about: ['contact', 'Ingrid Solberg'],
    at: [0, '07:31'],
  },
  {
    from: 'Nadia Rossi',
    title: 'A note about Nordhem Living',
    message: 'Their warehouse takes deliveries on Tuesdays only',
    type: 'company_note',
    about: ['company', 'Nordhem Living'],
    at: [-1, '14:05'],
  },
  {
    from: 'Marco Conti',
    title: 'Marco Conti finished a task of yours',
    message: 'Pack sample boxes for the buyers',
    type: 'task_done',
    link: '/essentials/flow/dashboard',
    at: [-2, '16:40'],
  },
  {
    title: 'The contacts from the fair are imported',
    message: '86 people, three of them known before',
    type: 'import_finished',
    link: '/customers/contacts',
    at: [-3, '10:15'],
  },
]

/**
 * Takes the start first and the item second, so that the result can be handed straight to map. The
 * name in about becomes an id: ['deal', 'Retail launch, 14 stores'] gives the type deal and the id
 * made from that title, and it leads somewhere just when the deal's own id is made from the same
 * text. The title is part of the notification's id, so two items must not share one.
 */
const notification = (start: SampleStart) => (item: News) => ({
  id: sampleId(`News: ${item.title}`),
  user_id: sampleId('Maya Okafor'),
  workspace_id: item.workspace ?? halden,
  source_user_id: item.from && sampleId(item.from),
  type: item.type,
  title: item.title,
  message: item.message,
  priority: item.priority ?? 'normal',
  link: item.link,
  related_entity_type: item.about?.[0],
  related_entity_id: item.about && sampleId(item.about[1]),
  created_at: start.at(...item.at),
})

/**
 * Seen from day 0 the four differ in time and state: the maintenance notice ran from day -5 to day
 * -2, the offline one began on day -4 and has no end, the draft would start on day 9, and the last
 * was over after ninety minutes on day -12. Moving a day can therefore change which of these cases
 * the sample still covers.
 */
const announcements = (start: SampleStart) => [
  {
    id: sampleId('Announcement: maintenance'),
    title: 'Maintenance on Sunday night',
    content: 'Between 02:00 and 02:30 (UTC) nothing can be saved. Let your team know.',
    type: 'maintenance',
    target_audience: 'admins',
    starts_at: start.at(-5, '08:00'),
    ends_at: start.at(-2, '02:30'),
  },
  {
    id: sampleId('Announcement: offline'),
    title: 'Work without a connection',
    content: 'Download a workspace before you travel; what you change is sent when you are back.',
    type: 'feature',
    display_mode: 'notification',
    cta_text: 'Choose workspaces',
    cta_url: '/settings/offline',
    starts_at: start.at(-4, '08:00'),
  },
  {
    id: sampleId('Announcement: draft'),
    title: 'New prices from next year',
    type: 'info',
    is_draft: true,
    starts_at: start.at(9, '08:00'),
  },
  {
    id: sampleId('Announcement: over'),
    title: 'Files open slowly',
    content: 'We have found the cause and are working on it.',
    type: 'warning',
    starts_at: start.at(-12, '10:10'),
    ends_at: start.at(-12, '11:40'),
  },
]

/**
 * Has to match the id text of the second announcement above, or the comments and reactions would
 * hang on an announcement that does not exist.
 */
const offline = sampleId('Announcement: offline')

/**
 * The last part names the author of the comment being answered, not its text.
 */
type Comment = [by: string, text: string, at: [day: number, clock: string], answers?: string]

/**
 * One comment for each person, as the id is built from the author alone; a second by Jonas would
 * get the id of his first. Priya's entry names Jonas, so her parent_id becomes the id of his
 * comment, while the other two have no parent.
 */
const comments: Comment[] = [
  ['Jonas Lind', 'I will try this on the train to Bergen.', [-3, '09:12']],
  ['Priya Raman', 'It held through the whole tunnel. Two contacts came in afterwards.', [-2, '17:48'], 'Jonas Lind'],
  ['Freya Holm', 'Are pictures there as well?', [-1, '10:05']],
]

/** What the team says to an announcement. */
const answers = (start: SampleStart) => ({
  announcement_comments: comments.map(([by, content, at, answered]) => ({
    id: sampleId(`Comment on offline work: ${by}`),
    announcement_id: offline,
    workspace_id: halden,
    user_id: sampleId(by),
    parent_id: answered && sampleId(`Comment on offline work: ${answered}`),
    content,
    created_at: start.at(...at),
  })),
  announcement_reactions: [
    ['Jonas Lind', '🎉'],
    ['Priya Raman', '🎉'],
    ['Samir Haddad', '👍'],
  ].map(([by = '', reaction = '']) => ({
    announcement_id: offline,
    workspace_id: halden,
    user_id: sampleId(by),
    reaction,
  })),
})

export default sample({
  // The spread adds two tables at once, the comments and the reactions. The start is given to
  // notification one time, and the function it returns then runs for each item. The task for the
  // shop is the one Oskar's mention speaks of: it is created at 17:15 on day -1, five minutes
  // before that notification.
  rows: (start) => ({
    ...answers(start),
    platform_announcements: announcements(start),
    notifications: news.map(notification(start)),
    background_jobs: [
      {
        user_id: sampleId('Maya Okafor'),
        workspace_id: halden,
        kind: 'export',
        title: 'Glaze photography, 36 files',
        subtitle: 'Export',
        progress: 42,
        created_at: start.at(0, '08:01'),
      },
    ],
    hub_tasks: [
      {
        workspace_id: shop,
        title: 'Decide on the opening hours during the fair',
        status: 'todo',
        priority: 'medium',
        assigned_to: sampleId('Maya Okafor'),
        due_date: start.day(2),
        created_by: sampleId('Oskar Nyman'),
        created_at: start.at(-1, '17:15'),
      },
    ],
  }),
})
