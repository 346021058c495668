import { readFileSync } from 'node:fs'
import { drawingOf } from '~/backend/sample/files/assets'
import { plates, portrait, shelf } from '~/backend/sample/files/assets/pictures'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

type Film = {
  title: string
  by: string
  file: string
  seconds: number
  views: number
  picture: string
  daysAgo: number
}

const glazing = 'Glazing in ten minutes'
const films: Film[] = [
  {
    title: glazing,
    by: 'Aiko Maeda',
    file: 'glaze-bath',
    seconds: 14,
    views: 214,
    picture: portrait('bowl', '#eef1ee', '#9fb8b2', '#1f3f6e'),
    daysAgo: 9,
  },
  {
    title: 'The first pull',
    by: 'Aiko Maeda',
    file: 'first-pull',
    seconds: 18,
    views: 61,
    picture: portrait('vase', '#bb6f4b'),
    daysAgo: 24,
  },
  {
    title: 'A walk through the shop',
    by: 'Oskar Nyman',
    file: 'shop-shelves',
    seconds: 20,
    views: 38,
    picture: shelf(['jar', 'mug', 'vase', 'bowl', 'bottle']),
    daysAgo: 31,
  },
  {
    title: 'Plates for Nordhem, a message',
    by: 'Priya Raman',
    file: 'plates-from-above',
    seconds: 12,
    views: 4,
    picture: plates('#24453c', ['#eef1ee', '#bb6f4b', '#9fb8b2']),
    daysAgo: 2,
  },
]

const folderOf = ({ by, title }: Pick<Film, 'by' | 'title'>) =>
  `${sampleId(by)}/social_recordings/${sampleId(`Recording ${title}`)}`

/** What Aiko says, with the second at which each part begins. */
const said: [start: number, text: string][] = [
  [0, 'The glaze should run like cream.'],
  [3, 'Dip the bowl once, and count to three.'],
  [7, 'Wipe the foot twice, or it stays in the kiln.'],
  [11, 'Then wait until the kiln is below a hundred degrees.'],
]
const words = said.flatMap(([start, text]) =>
  text.split(' ').map((word, at) => ({ text: word, start: start + at * 0.3, end: start + at * 0.3 + 0.25 })),
)

const comments: [
  by: string,
  at: number,
  text: string,
  daysAgo: number,
  clock: string,
  reactions?: Record<string, string[]>,
][] = [
  ['Samir Haddad', 1, 'Good light. This could be the still for the fair wall.', 1, '15:40', { '❤️': ['a', 'b'] }],
  ['Ingrid Solberg', 4, 'Is it this thick on our plates, too?', 0, '10:12'],
  ['Aiko Maeda', 4, 'Yes, a millimetre and a half. Yours get a second dip.', 0, '10:20', { '👍': ['a'] }],
  ['Priya Raman', 8, '@Freya can we have this part for Friday’s post?', 0, '11:05'],
  ['Nadia Rossi', 12, 'This answers half of our tickets.', 0, '11:31', { '😂': ['a', 'b', 'c'] }],
]

const commentRows = (start: SampleStart) =>
  comments.map(([author_name, timestamp_seconds, text, daysAgo, clock, reactions = {}]) => {
    const isGuest = author_name === 'Ingrid Solberg'
    return {
      workspace_id: halden,
      id: sampleId(text),
      recording_id: sampleId(`Recording ${glazing}`),
      text,
      author_name,
      timestamp_seconds,
      reactions,
      is_told: true,
      created_at: start.at(-daysAgo, clock),
      ...(isGuest ? { guest_id: sampleId('Browser of Ingrid Solberg') } : { user_id: sampleId(author_name) }),
      ...(text.includes('@Freya') && { mentioned_user_ids: [sampleId('Freya Holm')] }),
    }
  })

/** Four films to show. The first is written down, summed up and commented. */
export default sample({
  rows: (start) => ({
    social_recordings: films.map((film) => {
      const { title, by, seconds, views, daysAgo } = film
      return {
        workspace_id: halden,
        id: sampleId(`Recording ${title}`),
        title,
        creator_id: sampleId(by),
        created_by: sampleId(by),
        storage_path: `${folderOf(film)}/film.webm`,
        poster_url: `${folderOf(film)}/poster.svg`,
        duration_seconds: seconds,
        view_count: views,
        created_at: start.at(-daysAgo, '10:00'),
        ...(title === glazing && {
          status: 'transcribed',
          transcript: said.map(([, text]) => text).join(' '),
          transcript_words: words,
          summary:
            'Aiko glazes one bowl from the first dip to the open kiln. The glaze runs like cream, the foot is wiped twice, and the kiln stays shut until it is below a hundred degrees.',
          clips: [
            { start: 0, end: 6, title: 'How thick the glaze must be' },
            { start: 7, end: 10, title: 'Wiping the foot of a bowl' },
            { start: 11, end: 14, title: 'When to open the kiln' },
          ],
        }),
      }
    }),
    social_recording_comments: commentRows(start),
  }),
  files: () =>
    films.flatMap((film) => [
      {
        bucket: 'recordings',
        name: `${folderOf(film)}/film.webm`,
        type: 'video/webm',
        content: new Uint8Array(readFileSync(`backend/sample/videos/films/${film.file}.webm`)),
        by: sampleId(film.by),
      },
      {
        bucket: 'recordings',
        name: `${folderOf(film)}/poster.svg`,
        type: 'image/svg+xml',
        content: drawingOf(film.picture).replace('viewBox="0 0 400 400"', 'viewBox="0 88 400 225"'),
        by: sampleId(film.by),
      },
    ]),
})
