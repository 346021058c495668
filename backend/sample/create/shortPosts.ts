import { readFileSync } from 'node:fs'
import { picturesOfPost } from '~/backend/sample/create/pictures/slides'
import { bucket, pictureFiles } from '~/backend/sample/growth/catalogue/products'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const freya = { user_id: sampleId('Freya Holm'), created_by: sampleId('Freya Holm'), workspace_id: halden }

type Post = {
  headline: string
  why: string
  day: number | null
  type?: string
  status?: string
  source?: string
  script?: string
}

/** Of Freya's month: what is out, what is planned, and what waits for a day. */
const posts: Post[] = [
  { headline: 'Trimming a bowl without a word', why: 'Quiet work stands out', day: -12, status: 'shared' },
  {
    headline: 'Why our blue is never the same twice',
    why: 'It answers what many ask',
    day: -9,
    status: 'shared',
    script:
      '[Look into the camera]\nPeople ask why our blue is never the same twice. The answer is the kiln.\n\n[Show two cups]\nWhere the flame touches first, the cobalt turns dark. Where it comes last, it stays light.\n\n[Smile]\nSo no two cups are alike, and we like it that way. Which one is yours?',
  },
  { headline: 'Five glazes on one mug', why: 'People love to compare', day: -6, type: 'carousel', status: 'shared' },
  { headline: 'The shelf of seconds', why: 'Honest posts are remembered', day: -4, status: 'shared' },
  { headline: 'Aiko and the test tiles', why: 'Faces get more answers', day: -2, status: 'shared' },
  {
    headline: 'Opening the kiln at dawn',
    why: 'The moment that everybody waits for',
    day: 2,
    script:
      '[Whisper]\nIt is six in the morning, and nobody has seen this yet.\n\n[Open the door slowly]\nNine hours of fire, one night of waiting.\n\n[Close up]\nLook at this blue.\n\n[Smile]\nWhich one would you take?',
  },
  { headline: 'How to wash a hand-made plate', why: 'Useful posts are saved', day: 5, type: 'carousel' },
  { headline: 'One hundred cups in a minute', why: 'A number promises something', day: 9 },
  { headline: 'Sounds of the workshop', why: 'Many listen before they look', day: null },
  { headline: 'What Oskar says when a mug breaks', why: 'Laughter is passed on', day: null },
]

const filmed = 'Why our blue is never the same twice'
const filmOf = (person: string, post: string) => {
  const folder = `${sampleId(person)}/${post}`
  return { cloud_video_url: `${folder}/video.webm`, cloud_thumbnail_url: `${folder}/thumbnail.jpg` }
}
const films = {
  'Freya Holm': filmOf('Freya Holm', sampleId(`Short post: ${filmed}`)),
  'Maya Okafor': filmOf('Maya Okafor', sampleId('Short post of Maya')),
}
const facts = { video_duration_seconds: 20 }

/** What Freya says in her film, each word for as long as it is, with a customer's label blurred on the cup. */
function captionsOf(script: string, duration: number) {
  const texts = script
    .replace(/\[[^\]]*\]/g, ' ')
    .split(/\s+/)
    .filter(Boolean)
  const pace = (duration - 1) / texts.join(' ').length
  let time = 0.3
  const words = texts.map((text) => {
    const start = time
    time += (text.length + 1) * pace
    return { text, start: Math.round(start * 100) / 100, end: Math.round((time - pace) * 100) / 100 }
  })
  const label = { id: 'label', x: 0.62, y: 0.68, width: 0.24, height: 0.12, startTime: 10, endTime: 14 }
  return { words, blurRegions: [label], duration }
}

export default sample({
  files: () =>
    Object.entries(films).flatMap(([person, { cloud_video_url, cloud_thumbnail_url }]) => {
      const stored = (name: string, type: string, file: string) => ({
        bucket: 'content-media',
        name,
        type,
        content: new Uint8Array(readFileSync(`backend/sample/create/films/${file}`)),
        by: sampleId(person),
      })
      return [
        stored(cloud_video_url, 'video/webm', 'never-the-same.webm'),
        stored(cloud_thumbnail_url, 'image/jpeg', 'never-the-same.jpg'),
      ]
    }),
  rows: (start) => ({
    glinto_creator_profiles: [
      {
        ...freya,
        business_name: 'Halden Ceramics',
        job_title: 'Photographer',
        role_description: 'Show how tableware is made by hand',
        industry: ['creative'],
        goals: ['audience', 'sales'],
        languages: ['en'],
        available_time: '10min',
        location_scope: 'local',
        country: 'NO',
        city: 'Oslo',
        timezone: 'Europe/Oslo',
        onboarded_at: start.at(-30, '09:00'),
      },
    ],
    glinto_content_suggestions: [
      // Of which the team was sent the film.
      {
        id: sampleId('Short post of Maya'),
        user_id: sampleId('Maya Okafor'),
        workspace_id: halden,
        headline: filmed,
        source_type: 'user',
        status: 'shared',
        shared_at: start.at(-8, '12:10'),
        caption: 'The kiln decides. Which one is yours?',
        hashtags: ['#ceramics', '#cobalt'],
        ...films['Maya Okafor'],
        ...facts,
      },
      ...posts.map(({ headline, why, day, type, status, script }) => ({
        ...freya,
        id: sampleId(`Short post: ${headline}`),
        headline,
        why_it_matters: why,
        content_type: type ?? 'video',
        source_type: 'user',
        status: status ?? 'pending',
        effort_minutes: type ? 10 : 5,
        effort_level: 'easy',
        script_content: script,
        caption: `${headline}.`,
        hashtags: ['#ceramics', '#handmade', '#Oslo'],
        scheduled_date: day === null ? null : start.day(day),
        record_by_date: day !== null && day > 1 ? start.day(day - 1) : null,
        notify_record_reminder: day !== null && day > 1,
        notify_post_reminder: day !== null && day > 1,
        ...(headline === filmed && {
          ...films['Freya Holm'],
          ...facts,
          caption_data: captionsOf(script ?? '', facts.video_duration_seconds),
        }),
        picture_data: picturesOfPost(headline),
        shared_at: status && day !== null ? start.at(day, '12:10') : null,
        updated_at: start.at(Math.min(day ?? -1, -1), '12:10'),
      })),
    ],
    brand_hashtag_sets: [
      {
        workspace_id: halden,
        created_by: sampleId('Maya Okafor'),
        always_tags: ['#HaldenCeramics'],
        banned_tags: ['#cheap', '#sale'],
        platform_rules: { linkedin: { always_tags: ['#craft'], banned_tags: ['#Oslo'] } },
      },
    ],
    glinto_user_streaks: [
      { ...freya, current_streak: 6, longest_streak: 9, last_active_on: start.day(-1), total_xp: 165 },
    ],
    glinto_user_badges: ['streak_3', 'streak_7', 'first_video'].map((badge_id, index) => ({
      ...freya,
      id: sampleId(`Badge of Freya: ${badge_id}`),
      badge_id,
      earned_at: start.at(-20 + 4 * index, '12:10'),
    })),
    glinto_user_activities: [
      ...posts
        .filter(({ status }) => status)
        .map(({ headline, day }) => ({ headline, day: day ?? 0, activity_type: 'post_shared', xp_earned: 25 })),
      ...[-6, -5, -3, -1].map((day) => ({ headline: `${day}`, day, activity_type: 'script_created', xp_earned: 5 })),
      { headline: 'first', day: -30, activity_type: 'onboarding_completed', xp_earned: 20 },
    ].map(({ headline, day, ...activity }) => ({
      ...freya,
      ...activity,
      id: sampleId(`Activity of Freya: ${activity.activity_type} ${headline}`),
      done_for: headline,
      created_at: start.at(day, '12:10'),
    })),
    glinto_distributions: [
      {
        id: sampleId(`Sent post: ${filmed}`),
        workspace_id: halden,
        created_by: sampleId('Maya Okafor'),
        headline: filmed,
        caption: 'The kiln decides. Which one is yours?',
        hashtags: ['#ceramics', '#cobalt'],
        suggestion_id: sampleId('Short post of Maya'),
        video_url: films['Maya Okafor'].cloud_video_url,
        thumbnail_url: films['Maya Okafor'].cloud_thumbnail_url,
        recipient_ids: ['Freya Holm', 'Jonas Lind', 'Priya Raman', 'Aiko Maeda'].map(sampleId),
        shared_by: [sampleId('Jonas Lind')],
      },
      {
        id: sampleId('Sent post: Five glazes on one mug'),
        workspace_id: halden,
        created_by: sampleId('Maya Okafor'),
        headline: 'Five glazes on one mug',
        caption: 'Five glazes, one mug, one kiln. Which one is yours?',
        hashtags: ['#ceramics', '#handmade', '#Oslo'],
        content_type: 'carousel',
        media_url: `/storage/v1/object/public/${bucket}/${pictureFiles[0]?.name}`,
        recipient_ids: ['Freya Holm', 'Jonas Lind', 'Priya Raman', 'Aiko Maeda', 'Oskar Nyman'].map(sampleId),
        shared_by: ['Freya Holm', 'Jonas Lind', 'Priya Raman'].map(sampleId),
      },
    ],
  }),
})
