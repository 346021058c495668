import { picturesOfPost, slideFiles } from '~/backend/sample/create/pictures/slides'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const freya = { user_id: sampleId('Freya Holm'), created_by: sampleId('Freya Holm'), workspace_id: halden }

/** Begun, and not shared yet. */
const drafts = [
  { headline: 'Three ways to hold a bowl', why: 'Everybody has hands', type: 'carousel', day: 0 },
  { headline: 'What the first customer said', why: 'Words of others count more', type: 'static', day: -1 },
]

/** What the coach has told her, the latest first. */
const told = (start: SampleStart) => {
  const reminders = [
    [-1, 'record', 'Opening the kiln at dawn'],
    [-2, 'post', 'Aiko and the test tiles'],
    [-3, 'record', 'Aiko and the test tiles'],
    [-4, 'post', 'The shelf of seconds'],
    [-5, 'record', 'The shelf of seconds'],
    [-6, 'post', 'Five glazes on one mug'],
    [-7, 'record', 'Five glazes on one mug'],
    [-9, 'post', 'Why our blue is never the same twice'],
    [-10, 'record', 'Why our blue is never the same twice'],
    [-12, 'post', 'Trimming a bowl without a word'],
  ] as const
  return [
    {
      type: 'short_post_plan',
      title: 'Your growth plan for this week is ready',
      message: 'See what brings you further until Thursday',
      link: '/create/glinto?tab=me&page=growth',
      // She is not told of the same week again.
      dedupe_key: `short_post_plan_${Math.floor(Date.parse(start.at(0, '12:00')) / 604_800_000)}`,
      created_at: start.at(0, '07:05'),
    },
    ...['Five glazes on one mug', 'Why our blue is never the same twice'].map((headline, index) => ({
      type: 'short_post_sent',
      title: 'Maya Okafor asks you to share a post',
      message: headline,
      source_user_id: sampleId('Maya Okafor'),
      link: `/create/glinto/sent/${sampleId(`Sent post: ${headline}`)}`,
      created_at: start.at(-index, '07:20'),
    })),
    ...reminders.map(([day, kind, headline]) => ({
      type: 'reminder_short_post',
      title: kind === 'record' ? '🎬 Time to record!' : '📤 Ready to post?',
      message:
        kind === 'record' ? `Don't forget to record: "${headline}"` : `Your content is ready to share: "${headline}"`,
      link: `/create/glinto?tab=calendar&day=${start.day(day)}`,
      created_at: start.at(day, kind === 'record' ? '09:00' : '12:00'),
    })),
    {
      type: 'short_post_plan',
      title: 'Your growth plan for this week is ready',
      message: 'See what brings you further until Thursday',
      link: '/create/glinto?tab=me&page=growth',
      created_at: start.at(-7, '07:05'),
    },
  ].map((notice, index) => ({
    ...notice,
    ...freya,
    id: sampleId(`News of the coach ${index}`),
    is_read: index > 10,
  }))
}

const takes = [
  {
    day: -8,
    transcript:
      'So, um, this is celadon. It is, you know, a glaze with a little iron in it. Um, in the kiln it turns green. You know, like water over stones. And, um, that is why I like it.',
    metrics: {
      wordsPerMinute: 96,
      pauseCount: 4,
      fillerWordCount: 5,
      fillerWords: ['um', 'um', 'um', 'you know', 'you know'],
      totalWords: 37,
    },
    duration: 23,
  },
  {
    day: -1,
    transcript:
      'This is celadon. It is a glaze with a little iron in it. Without air, the iron turns green. It looks like water over stones. Um, no two cups get the same green. Which one would you take home?',
    metrics: { wordsPerMinute: 124, pauseCount: 5, fillerWordCount: 1, fillerWords: ['um'], totalWords: 39 },
    duration: 19,
  },
]

export default sample({
  files: slideFiles,
  rows: (start) => ({
    glinto_content_suggestions: drafts.map(({ headline, why, type, day }) => ({
      ...freya,
      id: sampleId(`Short post: ${headline}`),
      headline,
      why_it_matters: why,
      content_type: type,
      source_type: 'user',
      effort_minutes: 10,
      effort_level: 'easy',
      hashtags: ['#ceramics', '#handmade'],
      picture_data: picturesOfPost(headline),
      created_at: start.at(day, '10:00'),
      updated_at: start.at(day, '10:20'),
    })),
    notifications: told(start),
    glinto_practice_sessions: takes.map(({ day, transcript, metrics, duration }) => ({
      ...freya,
      id: sampleId(`Practice take ${day}`),
      exercise_id: 'product',
      subject: 'a glaze',
      transcript,
      metrics,
      duration_seconds: duration,
      created_at: start.at(day, '16:30'),
    })),
  }),
})
