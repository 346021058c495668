import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { circle, colors, rectangle, storedPages } from './designs/drawing'
import { drawingOf } from './designs/pictureOf'
import { vessel, type VesselKind } from './designs/vessels'

const picture = `${halden}/templates/header-1.svg`
const [width, height, shelf] = [2200, 380, 250]

const row: [kind: VesselKind, height: number, fill: string, band?: string][] = [
  ['bottle', 150, colors.celadon],
  ['jar', 165, colors.ochre],
  ['bowl', 95, colors.pine],
  ['mug', 90, colors.chalk, colors.celadon],
  ['vase', 195, colors.cobalt],
  ['bowl', 80, colors.ember],
  ['bottle', 190, colors.chalk],
  ['jar', 150, colors.cobalt, colors.chalk],
  ['mug', 95, colors.ochre],
  ['vase', 215, colors.pine],
  ['jar', 175, colors.chalk, colors.terracotta],
  ['bowl', 95, colors.cobalt],
  ['bottle', 175, colors.pine],
  ['mug', 90, colors.celadon],
]

/** A shelf with all that the pottery makes. */
const [shelfPage] = storedPages('templates-header', [
  {
    name: 'Shelf',
    width,
    height,
    background: { type: 'color', color: colors.sand },
    elements: [
      circle(1520, 150, 175, colors.ember),
      rectangle(0, shelf - 22, width, height, colors.terracotta),
      ...row.map(([kind, size, fill, band], place) => vessel(kind, 90 + place * 155, shelf, size, fill, band)),
    ],
  },
])

/** How Halden Ceramics arranged the first view of its templates. */
export default sample({
  rows: () => ({
    studio_template_home_configs: [
      {
        id: sampleId('Templates, first view'),
        workspace_id: halden,
        published_config: {
          hero: { thumbnail_url: `/storage/v1/object/public/home-assets/${picture}`, video_url: null },
        },
      },
    ],
  }),
  files: () =>
    shelfPage
      ? [
          {
            bucket: 'home-assets',
            name: picture,
            type: 'image/svg+xml',
            content: drawingOf(shelfPage),
            by: sampleId('Maya Okafor'),
          },
        ]
      : [],
})
