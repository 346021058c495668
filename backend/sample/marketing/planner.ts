/*
 * Builds the sample rows for planned content: social accounts with their posts, ideas in a
 * calendar, and review figures from two sites. Posts and ideas are short tuples that `rows` takes
 * apart, with days counted from `start`. A null day means that nothing is planned yet and becomes
 * a null date. Posts find their account through an id made from the account's name and platform.
 */
import { bucket, pictureFiles } from '~/backend/sample/growth/catalogue/products'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const own = { workspace_id: halden, created_by: sampleId('Priya Raman') }
/**
 * One account for each platform. The keys also limit which platforms a post may name, so a new
 * platform has to be added here first.
 */
const accounts = { linkedin: 'Halden Ceramics', instagram: 'haldenceramics' }

/** Pictures of products, in the order of the posts. */
const pictures = pictureFiles.map(({ name }) => `/storage/v1/object/public/${bucket}/${name}`)

/**
 * `day` counts from the start, with negative days in the past. `clock` is read only if there is a
 * day, so the draft can leave it empty.
 */
type Post = [platform: keyof typeof accounts, content: string, day: number | null, clock: string, status: string]
/**
 * The id comes from the content, so two posts must not have the same text. A published post needs
 * a day in the past, as that day also becomes its `published_at`.
 */
const posts: Post[] = [
  ['instagram', 'Moss, straight from the kiln. Still too warm to hold.', -9, '08:00', 'published'],
  ['linkedin', 'What a café in Bergen taught us about edges that do not chip.', -6, '09:00', 'published'],
  ['instagram', 'Twelve cups, and no two alike.', -2, '17:30', 'published'],
  ['linkedin', 'On Friday we show how five glazes come out of one kiln. Come and ask.', 3, '09:00', 'scheduled'],
  ['instagram', 'The open day is next week. The coffee is ready from nine.', 6, '08:30', 'scheduled'],
  ['linkedin', 'We are looking for two shops that want to try the autumn glazes first.', null, '', 'draft'],
]

type Idea = [title: string, type: string, status: string, priority: string, day: number | null]
/**
 * Ids come from the titles, so each title may occur once.
 */
const ideas: Idea[] = [
  ['How we mix Fjord', 'video', 'in_progress', 'high', 2],
  ['Portrait of Aiko at the wheel', 'article', 'idea', 'medium', 8],
  ['Care instructions as a carousel', 'social', 'in_progress', 'medium', 4],
  ['Newsletter on the open day', 'newsletter', 'done', 'high', -3],
  ['What breaks, and why', 'article', 'idea', 'low', null],
  ['Behind the glaze book', 'video', 'idea', 'medium', null],
]

export default sample({
  // The account id is built from the same text in both tables, "name at platform", and has to be
  // changed in both. A post on instagram takes the picture at its own place in the list, so the
  // posts at 0, 2 and 4 use pictures 0, 2 and 4. `slice` gives an empty list if there are too few
  // pictures, where an index would give undefined.
  rows: (start) => ({
    social_accounts: Object.entries(accounts).map(([platform, name]) => ({
      ...own,
      id: sampleId(`${name} at ${platform}`),
      platform,
      name,
      external_id: `sample-${platform}`,
    })),
    social_posts: posts.map(([platform, content, day, clock, status], index) => ({
      ...own,
      id: sampleId(content),
      platform,
      account_id: sampleId(`${accounts[platform]} at ${platform}`),
      content,
      status,
      media_urls: platform === 'instagram' ? pictures.slice(index, index + 1) : [],
      scheduled_at: day === null ? null : start.at(day, clock),
      published_at: status === 'published' && day !== null ? start.at(day, clock) : null,
    })),
    content_calendar_items: ideas.map(([title, content_type, status, priority, day]) => ({
      ...own,
      id: sampleId(title),
      title,
      content_type,
      status,
      priority,
      due_date: day === null ? null : start.day(day),
    })),
    review_stats: [
      {
        ...own,
        id: sampleId('Reviews at Google'),
        platform: 'google',
        rating: 4.8,
        review_count: 126,
        synced_at: start.at(-4, '08:10'),
      },
      {
        ...own,
        id: sampleId('Reviews at Tripadvisor'),
        platform: 'tripadvisor',
        rating: 4.6,
        review_count: 41,
        synced_at: start.at(-19, '15:30'),
      },
    ],
  }),
})
