import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const design = sampleId('Autumn glazes')
const open = sampleId('Autumn glazes, open link')
const protectedLink = sampleId('Autumn glazes, link with password')
const ended = sampleId('Autumn glazes, first draft')
const pages = [1, 2, 3, 4].map((number) => `autumn-glazes-${number}`)

const ingrid = { anonymous_id: sampleId('Browser of Ingrid Solberg'), author_name: 'Ingrid Solberg' }
const ofHalden = { workspace_id: halden, created_by: sampleId('Maya Okafor') }

function commentRows(start: SampleStart) {
  const comment = (text: string, at: string, more: object) => ({
    workspace_id: halden,
    id: sampleId(text),
    design_id: design,
    share_link_id: open,
    content: text,
    created_at: at,
    ...more,
  })
  const first = 'Lovely. Could the jar be a little larger? It is what our shops will order.'
  return [
    comment(first, start.at(-1, '15:12'), { ...ingrid, page_id: pages[0], position_x: 700, position_y: 640 }),
    comment('Is Celadon available for all bowls, or only for the small ones?', start.at(-1, '15:20'), {
      ...ingrid,
      page_id: pages[1],
      position_x: 600,
      position_y: 900,
    }),
    comment('Our store in Bergen opens on 8 October. May we join the evening by video?', start.at(-1, '15:26'), {
      ...ingrid,
      page_id: pages[3],
    }),
    comment('Yes, gladly. Ten percent larger in the next version.', start.at(0, '08:40'), {
      user_id: sampleId('Aiko Maeda'),
      author_name: 'Aiko Maeda',
      parent_id: sampleId(first),
    }),
  ]
}

const reactions: [page: number, emoji: string, people: number][] = [
  [0, '❤️', 3],
  [0, '👍', 1],
  [1, '🔥', 2],
  [3, '🎉', 4],
]
const seconds = [212, 148, 54, 97]

/** "Autumn glazes" as Nordhem Living sees it, by one link of three. */
export default sample({
  rows: (start) => ({
    design_access_settings: [{ ...ofHalden, design_id: design, who_can_access: 'anyone', default_role: 'viewer' }],
    canvas_design_collaborators: [
      {
        ...ofHalden,
        design_id: design,
        user_id: sampleId('Jonas Lind'),
        email: 'jonas@halden.example',
        role: 'editor',
      },
      { ...ofHalden, design_id: design, email: 'ingrid@nordhem.example', role: 'viewer' },
    ],
    design_share_links: [
      {
        ...ofHalden,
        id: open,
        design_id: design,
        name: 'Nordhem Living',
        view_count: 9,
        created_at: start.at(-1, '14:50'),
        last_viewed_at: start.at(0, '08:12'),
      },
      {
        ...ofHalden,
        id: protectedLink,
        design_id: design,
        name: 'Press',
        has_password: true,
        created_at: start.at(-1, '14:55'),
      },
      {
        ...ofHalden,
        id: ended,
        design_id: design,
        name: 'First draft',
        is_active: false,
        view_count: 4,
        created_at: start.at(-1, '10:05'),
        last_viewed_at: start.at(-1, '11:30'),
      },
    ],
    design_comments: commentRows(start),
    design_share_reactions: reactions.flatMap(([page, emoji, people]) =>
      Array.from({ length: people }, (_, person) => ({
        workspace_id: halden,
        share_link_id: open,
        page_id: pages[page],
        emoji,
        person: sampleId(`Visitor ${person}`),
      })),
    ),
    design_share_engagement: seconds.map((time, index) => ({
      workspace_id: halden,
      share_link_id: open,
      page_id: pages[index],
      dwell_ms: time * 1000,
    })),
    design_share_signoffs: [
      {
        ...ingrid,
        workspace_id: halden,
        share_link_id: open,
        status: 'changes_requested',
        note: 'A larger jar on the poster, then we are ready to print for all 14 stores.',
        created_at: start.at(-1, '15:31'),
      },
    ],
  }),
  afterwards: async (sql) => {
    await sql.query(`select internal.keep_link('design', $1, gen_random_uuid()::text, 'kiln')`, [protectedLink])
  },
})
