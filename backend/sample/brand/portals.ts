import { copyPortal, keepPublication } from '~/backend/functions/brand/portals/publication'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

type Item = [kind: string, name: string]
type Block = { type: string; title: string; content?: { [key: string]: string }; items?: Item[] }
type Portal = {
  name: string
  slug: string
  portal_type: string
  audience_mode: string
  isPublished?: boolean
  zones: { [type: string]: Block[] }
}

const blockId = (portal: string, title: string) => sampleId(`Portal ${portal}, ${title}`)

const portals: Portal[] = [
  {
    name: 'Press kit',
    slug: 'press-kit',
    portal_type: 'brand',
    audience_mode: 'public',
    isPublished: true,
    zones: {
      public: [
        {
          type: 'hero',
          title: 'Hero',
          content: {
            text: 'Logos, colours and photos for stories about tableware from Oslo.',
            buttonLabel: 'See photos',
            buttonHref: `#${blockId('Press kit', 'Asset gallery')}`,
          },
          items: [['file', 'File Studio shelf']],
        },
        { type: 'brand_kit', title: 'Brand identity', content: { heading: 'Brand identity' } },
        {
          type: 'asset_grid',
          title: 'Asset gallery',
          content: { heading: 'Photos' },
          items: [
            ['folder', 'Folder Tableware'],
            ['file', 'File Glaze chart 2026'],
          ],
        },
      ],
      members: [
        {
          type: 'rich_text',
          title: 'Text content',
          content: {
            heading: 'For editors',
            text: 'Prices, launch dates and people to talk to. These pages are for the team and for invited people.',
          },
        },
        {
          type: 'template_grid',
          title: 'Templates',
          content: { heading: 'Templates' },
          items: [
            ['template', 'Business card'],
            ['template', 'Fair badge'],
            ['template', 'Monthly glaze'],
          ],
        },
        {
          type: 'document_library',
          title: 'Documents',
          content: { heading: 'Documents' },
          items: [['folder', 'Folder Kiln manuals']],
        },
      ],
    },
  },
  {
    name: 'Nordic retailers',
    slug: 'nordic-retailers',
    portal_type: 'partner',
    audience_mode: 'private',
    isPublished: true,
    zones: {
      public: [
        {
          type: 'hero',
          title: 'Hero',
          content: { text: 'Everything you need to put Halden on your shelves.' },
          items: [['file', 'File Counter with mugs']],
        },
      ],
      members: [
        {
          type: 'product_showcase',
          title: 'Product showcase',
          content: { heading: 'New this season' },
          items: [
            ['product', 'Product Dinner plate, 27 cm'],
            ['product', 'Product Serving bowl, 30 cm'],
            ['product', 'Product Stoneware mug'],
            ['product', 'Product Soup bowl, 18 cm'],
          ],
        },
        {
          type: 'document_library',
          title: 'Documents',
          content: { heading: 'Documents' },
          items: [['file', 'File Kiln manual.pdf']],
        },
      ],
    },
  },
  {
    name: 'Summer workshops',
    slug: 'summer-workshops',
    portal_type: 'member',
    audience_mode: 'public',
    zones: {
      public: [
        {
          type: 'rich_text',
          title: 'Text content',
          content: { heading: 'Summer workshops', text: 'Two hours at the wheel, with tea.' },
        },
        { type: 'asset_grid', title: 'Asset gallery', content: { heading: 'What others have made' } },
      ],
      members: [],
    },
  },
]

const idOf = ({ name }: Portal) => sampleId(`Portal ${name}`)
const zoneId = (portal: Portal, type: string) => sampleId(`Zone ${type} of ${portal.name}`)
const sectionId = (portal: Portal, { title }: Block) => sampleId(`Section ${title} of ${portal.name}`)
const zones = portals.flatMap((portal) =>
  Object.entries(portal.zones).map(([type, blocks], index) => ({ portal, type, blocks, index })),
)
const placed = zones.flatMap((zone) => zone.blocks.map((block, place) => ({ ...zone, block, place })))

const invited = ['kari@fjordogform.example', 'anders@nordhem.example']

/** More people come as the season begins, and fewer at weekends. */
const visitsOn = (day: number) => (day % 7 < 2 ? 1 : 3 + Math.round(((90 - day) / 90) * 6 + (day % 3)))

const eventsOf = (start: SampleStart) =>
  Array.from({ length: 90 }, (_, day) =>
    Array.from({ length: visitsOn(day) }, (__, visit) => {
      const session_id = `visitor-${(day * 7 + visit * 3) % 240}`
      const created_at = start.at(-day, `${String(8 + (visit % 10)).padStart(2, '0')}:${10 + ((day + visit) % 50)}`)
      const kinds = ['visit']
      if (visit % 3 === 1) kinds.push('download')
      if ((day + visit) % 11 === 0) kinds.push('search')
      if ((day + visit) % 13 === 0) kinds.push('template_preview')
      if ((day + visit) % 29 === 0) kinds.push('template_use')
      return kinds.map((event_type) => ({
        id: sampleId(`Portal event ${day} ${visit} ${event_type}`),
        portal_id: idOf(portals[0]!),
        workspace_id: halden,
        event_type,
        session_id,
        created_at,
      }))
    }),
  ).flat(2)

export default sample({
  rows: (start) => ({
    portals: portals.map((portal, index) => ({
      id: idOf(portal),
      workspace_id: halden,
      name: portal.name,
      slug: portal.slug,
      portal_type: portal.portal_type,
      audience_mode: portal.audience_mode,
      brand_kit_id: sampleId('Kit Halden Ceramics'),
      status: portal.isPublished ? 'published' : 'draft',
      published_at: portal.isPublished ? start.at(-90 + index * 30, '09:00') : null,
      created_by: sampleId('Priya Raman'),
      created_at: start.at(-91 + index * 30, '14:00'),
    })),
    portal_zones: zones.map(({ portal, type, index }) => ({
      id: zoneId(portal, type),
      portal_id: idOf(portal),
      workspace_id: halden,
      zone_type: type,
      display_order: index,
    })),
    portal_sections: placed.map(({ portal, type, block, place }) => ({
      id: sectionId(portal, block),
      zone_id: zoneId(portal, type),
      workspace_id: halden,
      title: block.title,
      display_order: place,
    })),
    portal_blocks: placed.map(({ portal, block }) => ({
      id: blockId(portal.name, block.title),
      section_id: sectionId(portal, block),
      workspace_id: halden,
      block_type: block.type,
      content: { ...block.content, items: (block.items ?? []).map(([kind, name]) => ({ kind, id: sampleId(name) })) },
    })),
    portal_invitations: invited.map((email, index) => ({
      id: sampleId(`Invitation ${email}`),
      portal_id: sampleId('Portal Nordic retailers'),
      workspace_id: halden,
      email,
      sent_at: start.at(-20, '10:15'),
      opened_at: index === 0 ? start.at(-19, '08:40') : null,
    })),
    portal_analytics: eventsOf(start),
  }),
  async afterwards(sql) {
    for (const portal of portals) {
      // oxlint-disable-next-line no-await-in-loop -- one connection
      const copy = portal.isPublished && (await copyPortal(sql, idOf(portal)))
      // oxlint-disable-next-line no-await-in-loop
      if (copy) await keepPublication(sql, copy)
    }
    // Somebody has gone on writing since.
    await sql.query(
      `update portal_blocks set content = content || '{"text": "Logos, colours, photos and templates for stories about tableware from Oslo."}' where id = $1`,
      [blockId('Press kit', 'Hero')],
    )
    await sql.query(`update portals set settings = settings || '{"has_unpublished_changes": true}' where id = $1`, [
      sampleId('Portal Press kit'),
    ])
  },
})
