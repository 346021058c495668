/*
 * Builds three video projects and one template, with complete timelines or slides. Shots, sounds
 * and titles start as loose clips; `track` gives them ids and common settings, and `row` wraps the
 * finished content into a database row, from which `teaserTemplate` takes a part. Times are in
 * milliseconds, places and sizes in percent of the picture. Ids come from names and positions, so
 * a rename or a clip put in between changes them.
 */
import { portrait, shelf } from '~/backend/sample/files/assets/pictures'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { type FilmName, films, mediaFiles, mediaOf, music, type MusicName } from './films/media'

const place = { x: 0, y: 0, width: 100, height: 100, rotation: 0, scaleX: 1, scaleY: 1 }
/**
 * Lies under the clips in `track` and the content in `slide`; a clip's own `trimStart` or
 * `trimEnd` is spread later and wins.
 */
const common = { trimStart: 0, trimEnd: 0, opacity: 100, locked: false }

type Track = { id: string; type: 'video' | 'audio' | 'text'; name: string; order: number; isCaptions?: boolean }
/**
 * A clip's id joins film, track and position, as in `Fair teaser, letter 0`, which
 * `teaserTemplate` spells out by hand. A clip put in front of others shifts their ids.
 */
const track = (film: string, { id, ...more }: Track, clips: object[]) => ({
  id: sampleId(`${film}, ${id}`),
  muted: false,
  locked: false,
  visible: true,
  volume: 100,
  ...more,
  clips: clips.map((clip, index) => ({
    id: sampleId(`${film}, ${id} ${index}`),
    trackId: sampleId(`${film}, ${id}`),
    ...common,
    ...clip,
  })),
})

/**
 * `from` is where the shot begins in its source. Together with `length` it must stay within the
 * length in `films`, or `trimEnd` turns negative.
 */
type Shot = { of: FilmName; from: number; length: number; more?: object }

/** Shots one after the other. */
function inARow(shots: Shot[], fitMode: 'contain' | 'cover' = 'contain') {
  // End of the shots so far, so that they follow without gap or overlap. The teaser's 5000, 4500,
  // 4500 and 6000 start at 0, 5000, 9500 and 14 000 and end at 20 000.
  let startTime = 0
  return shots.map(({ of, from, length, more }) => {
    const { storageKey, name, type } = mediaOf(of)
    // `trimStart`, `duration` and `trimEnd` add up to the source: `first-pull` from 2000 for 5000
    // leaves 18 000 - 2000 - 5000 = 11 000. `more` comes last and can replace each field.
    const clip = {
      type,
      name,
      storageKey,
      startTime,
      duration: length,
      fitMode,
      transform: place,
      playbackRate: 1,
      trimStart: from,
      trimEnd: films[of] - from - length,
      originalDuration: films[of],
      volume: 60,
      muted: false,
      ...more,
    }
    startTime += length
    return clip
  })
}

/**
 * Plays from the beginning, as `trimStart` comes from `common`, and cuts the end: 20 000 of
 * `open-door` leave 4000 in `trimEnd`. A duration longer than the piece would make that negative.
 */
const sound = (of: MusicName, startTime: number, duration = music[of]) => {
  const { storageKey, name, type } = mediaOf(of)
  const whole = music[of]
  return {
    type,
    name,
    storageKey,
    startTime,
    duration,
    trimEnd: whole - duration,
    originalDuration: whole,
    volume: 70,
    fadeIn: 400,
    fadeOut: 1200,
    playbackRate: 1,
  }
}

/**
 * `more` replaces whole values: a new `transform` loses the one given here, which is why callers
 * spread `place` into theirs.
 */
const title = (text: string, startTime: number, duration: number, more: object = {}) => ({
  type: 'text',
  name: 'Text',
  text,
  startTime,
  duration,
  fontFamily: '"Funnel Display", sans-serif',
  fontSize: 72,
  fontWeight: '700',
  fontStyle: 'normal',
  color: '#ffffff',
  backgroundColor: 'transparent',
  textAlign: 'center',
  autoSize: true,
  transform: { ...place, x: 20, y: 78, width: 60, height: 12 },
  animation: { entranceType: 'fade', entranceDuration: 400, exitType: 'fade', exitDuration: 400 },
  ...more,
})

/**
 * An explicit `undefined` overwrites the fade from `title`; the JSON round trip in `row` then
 * drops the key.
 */
const captionLook = {
  name: 'Captions',
  fontFamily: '"Golos Text", sans-serif',
  fontSize: 59,
  fontWeight: '600',
  hasShadow: true,
  wordWrap: true,
  transform: { ...place, x: 5, y: 78, width: 90, height: 10 },
  animation: undefined,
}

/**
 * Keeps the order of `films`, by which `clayToCup` picks its shots.
 */
const names = Object.keys(films) as FilmName[]

/** Ten minutes in 270 shots, the yardstick for a long film. */
function clayToCup() {
  const count = 270
  const shots = Array.from({ length: count }, (_, index): Shot => {
    // Each three shots take films three places apart, and the next three begin one further: 0, 3,
    // 6, then 1, 4, 7, then 2, 5, 0. With eight films no two neighbours are the same.
    const of = names[Math.floor(index / 3 + (index % 3) * 3) % names.length] ?? 'kiln'
    const length = 1600 + ((index * 700) % 1260)
    // The remainder starts the shot early enough to fit. Index 9 shows `cobalt-bottle` for 1600:
    // 8100 % 6400 is 1700, so it ends at 3300 of 8000. `Math.max` keeps the divisor above zero.
    return { of, length, from: ((index * 900) % Math.max(1, films[of] - length)) | 0 }
  })
  const rest = 600_000 - shots.reduce((sum, { length }) => sum + length, 0)
  // The first shot takes up the slack. The 270 shots add up to 583 200, which leaves 16 800;
  // capped at 16 000 and added to 2000, that makes 18 000, exactly the length of `first-pull`. A
  // higher cap would ask for more than the film has.
  shots[0] = { of: 'first-pull', from: 0, length: 2000 + Math.max(0, Math.min(16_000, rest)) }
  const chapters = ['It starts grey', 'A week of rest', 'The wheel', 'Then thumbs', 'The glaze', 'Forty by noon']
  const titles = chapters.map((text, index) => title(text, 3000 + index * 95_000, 4000))
  const lines = [
    ['It starts grey', 140.5, 4.5],
    ['A week of rest', 145.5, 4],
    ['First the clay has to find its middle', 151, 5],
    ['Then thumbs', 157, 4],
    ['Three slow pulls', 162, 5],
    ['Forty by noon', 170.5, 4],
    ['Three seconds', 178, 4.5],
  ] as const
  // Seconds in the table, milliseconds in the clip. The captions run from 140.5 to 182.5 s,
  // between the chapter titles at 98 and 193 s, which start at the same height in the picture.
  const captions = lines.map(([text, from, length]) => title(text, from * 1000, length * 1000, captionLook))
  // Twenty pieces of 30 seconds, end to end, fill ten minutes; each one fades in and out by
  // itself.
  const pieces = Array.from({ length: 20 }, (_, index) => sound('slow-wheel', index * 30_000))
  return [
    track('From clay to cup', { id: 'films', type: 'video', name: 'Films', order: 0 }, inARow(shots)),
    track('From clay to cup', { id: 'text', type: 'text', name: 'Text', order: 1 }, titles),
    track('From clay to cup', { id: 'captions', type: 'text', name: 'Captions', order: 3, isCaptions: true }, captions),
    track('From clay to cup', { id: 'music', type: 'audio', name: 'Music', order: 2 }, pieces),
  ]
}

/** Twenty seconds for phones. */
function fairTeaser() {
  // The last shot goes without it, as nothing follows. A dissolve takes no time off the film,
  // since `inARow` adds up the full lengths.
  const dissolve = { transitions: { out: { type: 'dissolve', duration: 700, easing: 'linear' } } }
  const shots: Shot[] = [
    { of: 'first-pull', from: 2000, length: 5000, more: dissolve },
    { of: 'glaze-bath', from: 1000, length: 4500, more: dissolve },
    { of: 'kiln', from: 0, length: 4500, more: dissolve },
    { of: 'cobalt-bottle', from: 500, length: 6000 },
  ]
  const large = { fontSize: 110, transform: { ...place, x: 5, y: 12, width: 90, height: 12 } }
  return [
    track('Spring fair teaser', { id: 'films', type: 'video', name: 'Films', order: 0 }, inARow(shots, 'cover')),
    track('Spring fair teaser', { id: 'text', type: 'text', name: 'Text', order: 1 }, [
      title('Fresh from the kiln', 500, 4000, large),
      title('Spring fair, Oslo', 14_500, 5000, large),
    ]),
    track('Spring fair teaser', { id: 'music', type: 'audio', name: 'Music', order: 2 }, [
      sound('open-door', 0, 20_000),
    ]),
  ]
}

/** The same with a mark of the house that nobody moves. */
function heldTeaser() {
  // 14 percent of 1080 and 7.9 percent of 1920 are both close to 151 pixels, so the circle is
  // round in the upright picture.
  const mark = { type: 'shape', shapeType: 'circle', name: 'Logo', color: '#24396b', startTime: 0, duration: 20_000 }
  const logo = title('H', 0, 20_000, {
    name: 'Logo',
    fontSize: 90,
    transform: { ...place, x: 80, y: 4.6, width: 14, height: 6 },
  })
  return [
    ...fairTeaser(),
    track('Fair teaser', { id: 'mark', type: 'text', name: 'Logo', order: 4 }, [
      { ...mark, transform: { ...place, x: 80, y: 3, width: 14, height: 7.9 } },
    ]),
    track('Fair teaser', { id: 'letter', type: 'text', name: 'Logo', order: 5 }, [{ ...logo, animation: undefined }]),
  ]
}

const slide = (
  number: number,
  backgroundColor: string,
  elements: { type: string; x: number; y: number; [field: string]: unknown }[],
) => {
  const id = sampleId(`Glaze talk, slide ${number}`)
  return {
    id,
    name: `Slide ${number}`,
    duration: 5000,
    backgroundColor,
    elements: elements.map(({ type, x, y, width, height, ...content }, zIndex) => {
      // Element and content share this id. Place and size stay on the element, the other fields go
      // into `content` over the defaults, so a film's name replaces `Text`. `zIndex` is the
      // position in the list: the film lies above the words.
      const elementId = sampleId(`Glaze talk, slide ${number} ${zIndex}`)
      const shape = { id: elementId, type, x, y, width, height, rotation: 0, opacity: 100, zIndex }
      return { ...shape, content: { id: elementId, trackId: '', type, name: 'Text', ...common, ...content } }
    }),
  }
}

/** Words on the left, a film on the right. */
function glazeTalk() {
  const looks = {
    fontFamily: '"Funnel Display", sans-serif',
    fontWeight: '700',
    fontStyle: 'normal',
    textAlign: 'left',
  }
  const words = (text: string, color: string) => ({
    type: 'text',
    text,
    color,
    x: 6,
    y: 38,
    width: 38,
    height: 24,
    fontSize: 84,
    backgroundColor: 'transparent',
    ...looks,
  })
  const film = (of: FilmName, shapeType: string) => {
    const { storageKey, name } = mediaOf(of)
    // Hides the outer `place` within `film`. Of 1920 by 1080, 42.75 percent of the width and 76
    // percent of the height are both 820.8 pixels, so the frame is square and `circle` is round.
    const place = { x: 50, y: 12, width: 42.75, height: 76 }
    return { type: 'shape', ...place, isFrame: true, mediaType: 'video', shapeType, storageKey, name, muted: true }
  }
  const pages: [string, string, string, FilmName, string][] = [
    ['Glaze is\nglass', '#24396b', '#f5efe0', 'cobalt-bottle', 'circle'],
    ['Sand, ash\nand clay', '#ecdcc6', '#33483f', 'two-cups', 'rectangle'],
    ['Dip for\nthree seconds', '#9fb8b2', '#1f2f2a', 'glaze-bath', 'circle'],
    ['Wipe\nthe foot', '#f5efe0', '#b5563a', 'wire-cut', 'rectangle'],
    ['1220 degrees,\nnine hours', '#54443b', '#f7e0b0', 'kiln', 'circle'],
    ['Questions?', '#24453c', '#efe5cf', 'plates-from-above', 'circle'],
  ]
  const slides = pages.map(([text, ground, color, of, shape], index) =>
    slide(index + 1, ground, [words(text, color), film(of, shape)]),
  )
  // Six slides of 5000 last 30 000, as long as `last-embers`, so the sound needs no cut.
  const audio = track('Glaze talk', { id: 'music', type: 'audio', name: 'Sound', order: 9 }, [sound('last-embers', 0)])
  return { projectType: 'design', slides, audioTracks: [audio] }
}

type Film = {
  name: string
  size: [width: number, height: number]
  daysAgo: number
  picture: string
  /** Tracks, or slides with their sound. */
  content: object
}

function row(start: SampleStart, { name, size: [width, height], daysAgo, picture, content }: Film) {
  const id = sampleId(`${name}, video`)
  const [createdAt, updatedAt] = [start.at(-daysAgo - 6, '11:05'), start.at(-daysAgo, '13:30')]
  // Lists all films and music, also those that the content doesn't use.
  const media = [...names, ...(Object.keys(music) as MusicName[])].map(mediaOf)
  // A `slides` key in the content decides the mode. Row and `project_data` carry the same id,
  // name, size and times, and the JSON round trip leaves out keys that are `undefined`, such as
  // the animation of captions.
  return {
    id,
    workspace_id: halden,
    name,
    project_type: 'video',
    mode: 'slides' in content ? 'slides' : 'timeline',
    thumbnail_url: picture,
    canvas_width: width,
    canvas_height: height,
    resolution_width: width,
    resolution_height: height,
    created_by: sampleId('Freya Holm'),
    created_at: createdAt,
    updated_at: updatedAt,
    // As it comes from the editor.
    project_data: JSON.parse(
      JSON.stringify({
        id,
        name,
        resolution: { width, height },
        frameRate: 30,
        backgroundColor: '#000000',
        ...content,
        markers: [],
        media,
        createdAt,
        updatedAt,
      }),
    ),
  }
}

/** Words and films are for those who begin from it; logo, colours and length stay as they are. */
function teaserTemplate(start: SampleStart) {
  const { id, project_data, thumbnail_url, created_by } = row(start, {
    name: 'Fair teaser',
    size: [1080, 1920],
    daysAgo: 20,
    picture: shelf(['jar', 'vase', 'mug', 'bottle', 'bowl'], '#ecdcc6'),
    content: { tracks: heldTeaser() },
  })
  // `content` isn't listed here. The letter of the logo gets `content: false` through
  // `clipOverrides`, whose id has to match the one `track` makes: the first clip of track `letter`
  // in `Fair teaser`.
  const kept = { transform: false, color: false, font: false, timing: false, remove: false, animation: false }
  const cup = { transform: false, filters: false, effects: false, replaceMedia: false, remove: false, timing: false }
  // Size and `duration_ms` are written out again, so they have to follow when `heldTeaser` or the
  // size above changes.
  return {
    id,
    workspace_id: halden,
    scope: 'tenant',
    status: 'published',
    project_type: 'video',
    name: 'Fair teaser',
    title_en: 'Fair teaser',
    description: 'Twenty seconds for phones before every fair',
    category: 'Fairs',
    tags: ['fair', 'phone'],
    width: 1080,
    height: 1920,
    resolution_width: 1080,
    resolution_height: 1920,
    duration_ms: 20_000,
    page_count: 1,
    thumbnail_url,
    created_by,
    project_data,
    permissions: {
      defaults: {
        usage: { download: 'restricted', share: 'allowed', distribute: 'allowed', duplicate: 'allowed' },
        text: kept,
        image: cup,
        shape: { transform: false, color: false, remove: false, timing: false, animation: false },
        project: { resolution: false, backgroundColor: false },
      },
      clipOverrides: [{ clipId: sampleId('Fair teaser, letter 0'), overrides: { content: false } }],
    },
  }
}

export default sample({
  rows: (start) => ({
    design_templates: [teaserTemplate(start)],
    video_projects: [
      row(start, {
        name: 'Spring fair teaser',
        size: [1080, 1920],
        daysAgo: 14,
        picture: shelf(['vase', 'jar', 'bottle', 'bowl', 'mug'], '#f0e4d2'),
        content: { tracks: fairTeaser() },
      }),
      row(start, {
        name: 'From clay to cup',
        size: [1920, 1080],
        daysAgo: 3,
        picture: portrait('bowl', '#bb6f4b', '#ecdcc6', '#70554b'),
        content: { tracks: clayToCup() },
      }),
      row(start, {
        name: 'Glaze talk',
        size: [1920, 1080],
        daysAgo: 6,
        picture: portrait('bottle', '#1f3f6e'),
        content: glazeTalk(),
      }),
    ],
  }),
  files: () => mediaFiles(),
})
