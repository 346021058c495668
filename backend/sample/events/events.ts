import { colors } from '~/backend/sample/create/designs/drawing'
import { drawingOf } from '~/backend/sample/files/assets'
import { glazes, plates, portrait, shelf } from '~/backend/sample/files/assets/pictures'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { featuresOf } from '~/packages/core/events/socialEvents'

const { pine, terracotta, ember, ochre, cobalt, celadon, sand, chalk } = colors

const summer = sampleId('Summer open house')
const retailers = sampleId('Retailer day')
const ofHalden = { workspace_id: halden, created_by: sampleId('Priya Raman') }

/** Who has added how many photos. */
const guests: [name: string, photos: number][] = [
  ['Priya Raman', 14],
  ['Freya Holm', 11],
  ['Ingrid Solberg', 8],
  ['Jonas Lind', 7],
  ['Mats Haugen', 5],
  ['Henrik Dahl', 3],
  ['Jon Aska', 3],
  ['Aiko Maeda', 2],
  ['Nora Vik', 2],
  ['Emil Strand', 1],
  ['Selma Ruud', 1],
  ['Olav Moe', 1],
  ['Tuva Lie', 1],
  ['Peder Foss', 1],
]

const pictures = [
  shelf(['vase', 'mug', 'bowl', 'jar', 'bottle'], '#e8d9c2'),
  portrait('vase', cobalt, '#e9b9a6', '#d8927a'),
  plates('#c69a66', [cobalt, celadon, terracotta, chalk]),
  portrait('bowl', terracotta, sand, ember),
  glazes(2),
  shelf(['mug', 'mug', 'jar', 'vase', 'bowl'], '#dfe3da'),
  portrait('jar', ochre, '#24453c', '#1b332d'),
  portrait('mug', celadon, '#ece6da', '#b8a98c'),
  plates(pine, [sand, ochre, celadon]),
  portrait('bottle', pine, '#c6d3dc', '#7d97a8'),
  shelf(['bottle', 'jar', 'mug', 'bowl', 'vase'], '#f0e4d2'),
  glazes(9),
]

/** A part of each square drawing, as people hold their phones. */
const shapes = [
  { viewBox: '0 60 400 267', width: 720, height: 480 },
  { viewBox: '50 0 300 400', width: 540, height: 720 },
  { viewBox: '0 0 400 400', width: 720, height: 720 },
  { viewBox: '0 40 400 300', width: 720, height: 540 },
  { viewBox: '0 80 400 225', width: 720, height: 405 },
]

const nameOf = (picture: number, shape: number) =>
  `${halden}/social_events/${summer}/${sampleId(`Photo of an event ${picture} ${shape}`)}.svg`

/** The newest first, so that no guest stands beside themselves for long. */
function photos(start: SampleStart) {
  const left = guests.map(([name, count]) => ({ name, count }))
  const names: string[] = []
  while (names.length < 60) for (const guest of left) if (guest.count-- > 0) names.push(guest.name)
  return names.map((author_name, at) => {
    const [picture, shape] = [at % pictures.length, (at * 3) % shapes.length]
    const { width, height } = shapes[shape]!
    const minute = 14 * 60 + 50 - at * 3
    const clock = `${String(Math.floor(minute / 60)).padStart(2, '0')}:${String(minute % 60).padStart(2, '0')}`
    return {
      workspace_id: halden,
      id: sampleId(`Photo ${at} of the open house`),
      event_id: summer,
      url: nameOf(picture, shape),
      width,
      height,
      author_name,
      guest_id: sampleId(`Browser of ${author_name}`),
      created_at: start.at(-1, clock),
    }
  })
}

const entry = (event_id: string, kind: string, more: object) => ({ workspace_id: halden, event_id, kind, ...more })

const guestbook: [name: string, clock: string, text: string][] = [
  ['Ingrid Solberg', '14:26', 'Three of us left with a bowl and clay on our shoes. Thank you!'],
  ['Mats Haugen', '14:02', 'The blue one from kiln two is mine. Nobody touch it.'],
  ['Freya Holm', '13:41', 'Best light of the year in the yard.'],
  ['Henrik Dahl', '13:18', 'So this is where our plates come from. Now I know why the rims are never quite the same.'],
  ['Jon Aska', '12:55', 'Aiko showed me how to hold the brush. My cup still looks like a potato.'],
  ['Nora Vik', '12:49', 'The cinnamon buns were worth the tram ride alone.'],
  ['Selma Ruud', '12:40', 'My daughter wants a wheel for her birthday now.'],
  ['Olav Moe', '12:31', 'I have walked past this gate for ten years. Glad it was open today.'],
  ['Tuva Lie', '12:20', 'See you at the autumn firing!'],
]

const questions: [name: string, text: string, isAnswered: boolean][] = [
  ['Henrik Dahl', 'Will the autumn glazes be safe for dishwashers?', true],
  ['Ingrid Solberg', 'How late can we change an order before the firing?', true],
  ['Emil Strand', 'Is there a display stand for small shops?', false],
]

const polls = [
  { text: 'Which glaze do you want first?', options: ['Celadon', 'Cobalt', 'Ochre'], votes: [9, 14, 6] },
  { text: 'When should the next retailer day be?', options: ['In the autumn', 'In the spring'], votes: [17, 8] },
]

const votesOn = (event: string, poll: string, votes: number[]) =>
  votes.flatMap((count, choice) =>
    Array.from({ length: count }, (_, at) =>
      entry(event, 'vote', { entry_id: poll, choice, guest_id: sampleId(`${poll}, ${choice}, ${at}`) }),
    ),
  )

const entries = (start: SampleStart) => {
  const pair = sampleId('Which one? at the open house')
  return [
    ...guestbook.map(([author_name, clock, text]) =>
      entry(summer, 'guestbook', { text, author_name, created_at: start.at(-1, clock) }),
    ),
    entry(summer, 'pair', {
      id: pair,
      options: [8, 3].map((at) => sampleId(`Photo ${at} of the open house`)),
      created_at: start.at(-1, '14:40'),
    }),
    ...votesOn(summer, pair, [13, 8]),
    ...questions.map(([author_name, text, isAnswered], at) =>
      entry(retailers, 'question', {
        text,
        author_name,
        status: isAnswered ? 'done' : 'shown',
        created_at: start.at(-20, `1${at}:30`),
      }),
    ),
    ...polls.flatMap(({ text, options, votes }, at) => {
      const id = sampleId(text)
      return [
        entry(retailers, 'poll', { id, text, options, created_at: start.at(-20, `1${at}:00`) }),
        ...votesOn(retailers, id, votes),
      ]
    }),
  ]
}

/** A party in the yard that nobody has ended yet, and a day for retailers that is over. What guests add now comes first. */
export default sample({
  rows: (start) => ({
    social_events: [
      {
        ...ofHalden,
        id: summer,
        code: '7KQ2XF',
        name: 'Summer open house',
        event_type: 'Open house',
        flow: 'personal',
        creator_id: sampleId('Priya Raman'),
        features: featuresOf('personal'),
        event_date: start.at(-1, '12:00'),
        settings: {
          goals: ['collect_media', 'live_wall'],
          location: 'Ovnsgata 4, Oslo',
          hashtag: 'haldenceramics',
          owner: 'Priya Raman',
          visibility: 'link',
          guest_upload: 'photos_and_clips',
          moderation_mode: 'none',
        },
        created_at: start.at(-6, '10:00'),
      },
      {
        ...ofHalden,
        id: retailers,
        code: 'R3TA1L',
        name: 'Retailer day',
        event_type: 'Meetup',
        flow: 'business',
        status: 'ended',
        creator_id: sampleId('Priya Raman'),
        features: featuresOf('business'),
        event_date: start.at(-20, '10:00'),
        ended_at: start.at(-20, '16:30'),
        settings: {
          goals: ['live_polls', 'follow_up'],
          location: 'The studio, Ovnsgata 4',
          visibility: 'link',
          guest_upload: 'photos_and_clips',
          moderation_mode: 'first',
        },
        created_at: start.at(-40, '09:00'),
      },
    ],
    // Before the photos: where guests choose between two, the second photo would begin a new pair.
    social_event_entries: entries(start),
    social_event_photos: photos(start),
  }),
  files: () =>
    pictures.flatMap((drawing, picture) =>
      shapes.map(({ viewBox, width, height }, shape) => ({
        bucket: 'event-media',
        name: nameOf(picture, shape),
        type: 'image/svg+xml',
        content: drawingOf(drawing).replace(
          'viewBox="0 0 400 400"',
          `viewBox="${viewBox}" width="${width}" height="${height}"`,
        ),
        by: sampleId('Priya Raman'),
      })),
    ),
})
