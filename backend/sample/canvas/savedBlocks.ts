import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { colors, type DrawnPage, rectangle, storedPages, text } from '~/backend/sample/create/designs/drawing'
import { vessel } from '~/backend/sample/create/designs/vessels'

const background: DrawnPage['background'] = { type: 'color', color: colors.chalk }

/** What the team puts on one design after the other. */
const blocks: DrawnPage[] = [
  {
    name: 'Jar and bowl',
    width: 520,
    height: 400,
    background,
    elements: [vessel('jar', 165, 400, 400, colors.chalk, colors.ochre), vessel('bowl', 380, 400, 150, colors.cobalt)],
  },
  {
    name: 'Opening hours',
    width: 420,
    height: 220,
    background,
    elements: [
      rectangle(0, 0, 420, 220, colors.pine, { name: 'Sign', borderRadius: 12 }),
      text(30, 34, 360, 'Open for you', { size: 48, fill: colors.chalk, weight: '700' }),
      text(30, 110, 360, 'Tuesday to Saturday\n10 to 17', { size: 28, fill: colors.sand }),
    ],
  },
]

const blockRow = (block: DrawnPage) => ({
  id: sampleId(`Block ${block.name}`),
  workspace_id: halden,
  name: block.name,
  width: block.width,
  height: block.height,
  content_json: storedPages(`block-${block.name}`, [block])[0]?.elements ?? [],
  created_by: sampleId('Aiko Maeda'),
})

export default sample({ rows: () => ({ saved_banners: blocks.map(blockRow) }) })
