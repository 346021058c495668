import { colors } from '~/backend/sample/create/designs/drawing'
import { halden, sampleId, type SampleFile, type SampleStart } from '~/backend/server/samples/sample'

const { chalk, pine, sand } = colors

type Cell = [x: number, y: number, width: number, height: number]
type Layout = { name: string; width: number; height: number; ground: string; cells: Cell[] }

/** Fields for pictures on a coloured ground. */
const layouts: Layout[] = [
  { name: 'Before and after', width: 1080, height: 1080, ground: sand, cells: [[60, 60, 470, 960], [550, 60, 470, 960]] },
  {
    name: 'Glaze story',
    width: 1080,
    height: 1920,
    ground: pine,
    cells: [[80, 80, 920, 1100], [80, 1220, 445, 620], [555, 1220, 445, 620]],
  },
  {
    name: 'Kiln diary',
    width: 1600,
    height: 1200,
    ground: chalk,
    cells: [[60, 60, 980, 1080], [1080, 60, 460, 340], [1080, 430, 460, 340], [1080, 800, 460, 340]],
  },
] // prettier-ignore

const fileOf = (name: string) => `${halden}/photo-layers/${sampleId(`${name}, ground`)}.svg`

const drawn = (content: string, width: number, height: number) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${content}</svg>`

const groundOf = ({ ground, width, height }: Layout) => `<path fill="${ground}" d="M0 0h${width}v${height}H0z"/>`

const pictureOf = (layout: Layout) => {
  const cells = layout.cells.map(
    ([x, y, width, height]) =>
      `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="#8b9482" opacity=".45"/>`,
  )
  return `data:image/svg+xml,${encodeURIComponent(drawn(groundOf(layout) + cells.join(''), layout.width, layout.height))}`
}

const layer = (name: string, [x, y, width, height]: Cell, more: object) => ({
  id: sampleId(`Photo template layer ${name} ${x} ${y} ${width}`),
  name,
  type: 'raster-layer',
  visible: true,
  opacity: 1,
  blendMode: 'normal',
  bounds: { x, y, width, height },
  ...more,
})

const snapshotOf = ({ name, width, height, cells }: Layout) => ({
  _type: 'photo-editor-v1',
  width,
  height,
  dpi: 300,
  layers: [
    ...cells.map((cell, at) => layer(`Picture ${at + 1}`, cell, { isField: true })),
    layer('Background', [0, 0, width, height], { src: `/storage/v1/object/public/photo-layers/${fileOf(name)}` }),
  ],
})

/** Layouts of several fields, with which photos begin. */
export const photoTemplates = (start: SampleStart) =>
  layouts.map((layout, index) => ({
    id: sampleId(`Photo template ${layout.name}`),
    workspace_id: halden,
    scope: 'tenant',
    status: 'published',
    project_type: 'photo',
    name: layout.name,
    title_en: layout.name,
    width: layout.width,
    height: layout.height,
    unit: 'px',
    page_count: 1,
    pages: [snapshotOf(layout)],
    thumbnail_url: pictureOf(layout),
    created_by: sampleId('Freya Holm'),
    created_at: start.at(-20 - index, '10:00'),
    updated_at: start.at(-20 - index, '10:00'),
  }))

export const photoTemplateFiles: SampleFile[] = layouts.map((layout) => ({
  bucket: 'photo-layers',
  name: fileOf(layout.name),
  type: 'image/svg+xml',
  content: drawn(groundOf(layout), layout.width, layout.height),
  by: sampleId('Freya Holm'),
}))
