import { glazes, logo, plates, portrait, shelf } from './assets/pictures'
import { colors } from '~/backend/sample/create/designs/drawing'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const { pine, terracotta, ember, ochre, cobalt, celadon, sand, chalk } = colors

type File = [name: string, folder: string, by: string, picture: string, type?: string]

const freya = 'Freya Holm'
const aiko = 'Aiko Maeda'
const priya = 'Priya Raman'
const folders = ['Tableware', 'Kiln shots', 'Glazes', 'Shop', 'Logo']

/** The newest first. */
const files: File[] = [
  ['Studio shelf', 'Kiln shots', freya, shelf(['jar', 'mug', 'vase', 'bowl', 'bottle'])],
  ['Glaze chart 2026', 'Glazes', aiko, glazes()],
  ['Cobalt bottle', 'Tableware', freya, portrait('bottle', '#1f3f6e')],
  ['Autumn plates', 'Tableware', freya, plates('#24453c', [chalk, terracotta, celadon, cobalt])],
  ['Pine vase', 'Tableware', freya, portrait('vase', pine, sand, terracotta)],
  ['Ochre jar', 'Tableware', freya, portrait('jar', ochre, '#dfe3da', '#8b9482')],
  ['Breakfast bowl', 'Tableware', freya, portrait('bowl', cobalt, sand, ember)],
  ['Mug, first run', 'Tableware', freya, portrait('mug', terracotta)],
  ['Mug, second run', 'Tableware', freya, portrait('mug', celadon, '#ece6da', '#b8a98c')],
  ['Planter for the atrium', 'Tableware', freya, portrait('jar', terracotta, '#dfe3da', pine)],
  ['Plates for Havn', 'Tableware', freya, plates(cobalt, [chalk, celadon, sand, ochre])],
  ['Tasting plates', 'Tableware', freya, plates(sand, [pine, terracotta, ochre, cobalt])],
  ['Celadon bottle', 'Tableware', freya, portrait('bottle', celadon, '#e9b9a6', '#d8927a')],
  ['Kiln 1, top shelf', 'Kiln shots', 'Bilal Khan', shelf(['vase', 'bottle', 'jar', 'mug', 'bowl'], '#e8d9c2')],
  ['Kiln 2, top shelf', 'Kiln shots', 'Bilal Khan', shelf(['mug', 'mug', 'mug', 'bowl', 'bowl'], '#d9d3c7')],
  ['Kiln 3, after cone 6', 'Kiln shots', 'Tomas Novak', shelf(['bottle', 'jar', 'bottle', 'vase', 'jar'], '#cfd8d4')],
  ['Packed for Nordhem', 'Kiln shots', 'Marco Conti', shelf(['bowl', 'bowl', 'bowl', 'jar', 'jar'], '#e3ddd0')],
  ['Drying room', 'Kiln shots', freya, shelf(['jar', 'vase', 'mug', 'bottle', 'bowl'], '#e6e0e4')],
  ['Test tiles, cone 6', 'Glazes', aiko, glazes(5)],
  ['Test tiles, cone 8', 'Glazes', aiko, glazes(9)],
  ['Blue glazes', 'Glazes', aiko, glazes(7)],
  ['Red glazes', 'Glazes', aiko, glazes(12)],
  ['Celadon, five layers', 'Glazes', aiko, plates(celadon, ['#8ea27c', '#9fb8b2', '#6b8f86', '#c3d3ce'])],
  ['Ochre, five layers', 'Glazes', aiko, plates('#e2c27a', [ochre, '#a9772c', '#d8a850', '#8a5f22'])],
  ['Shop window, spring', 'Shop', 'Oskar Nyman', shelf(['vase', 'jar', 'bottle', 'bowl', 'mug'], '#f0e4d2')],
  ['Shop window, autumn', 'Shop', 'Oskar Nyman', shelf(['jar', 'vase', 'jar', 'bottle', 'bowl'], '#ead2bd')],
  ['Gift box, open', 'Shop', priya, plates('#efe6d4', [terracotta, pine])],
  ['Counter with mugs', 'Shop', 'Oskar Nyman', shelf(['mug', 'mug', 'jar', 'mug', 'mug'], '#dce4e8')],
  ['Opening day', 'Shop', priya, portrait('vase', ember, '#24453c', '#1b332d')],
  ['Price cards', 'Shop', 'Oskar Nyman', glazes(3)],
  ['Logo, pine', 'Logo', priya, logo(chalk, pine), 'logo'],
  ['Logo, light', 'Logo', priya, logo(pine, chalk), 'logo'],
  ['Logo, cobalt', 'Logo', priya, logo('#ffffff', cobalt), 'logo'],
  ['Stamp for boxes', 'Logo', priya, logo(sand, terracotta), 'logo'],
  ['Sign, bowl only', 'Logo', priya, logo(terracotta, chalk), 'element'],
  ['Sign for the fair', 'Logo', priya, logo(ochre, '#24453c'), 'element'],
]

/** What the team had sent each other there before. */
const fromSlack = ['Kiln 3, after cone 6', 'Packed for Nordhem', 'Opening day']

const fileRow = ([name, folder, by, picture, type = 'image']: File, start: SampleStart, index: number) => ({
  id: sampleId(`File ${name}`),
  workspace_id: halden,
  folder_id: sampleId(`Folder ${folder}`),
  user_id: sampleId(by),
  name,
  type,
  url: picture,
  thumbnail_url: picture,
  size: picture.length,
  source_integration: fromSlack.includes(name) ? 'slack' : null,
  metadata: { mimeType: 'image/svg+xml', width: 400, height: 400 },
  created_by: sampleId(by),
  created_at: start.at(-Math.floor(index * 0.75), index % 2 ? '08:20' : '07:40'),
})

export default sample({
  rows: (start) => ({
    folders: folders.map((name) => ({
      id: sampleId(`Folder ${name}`),
      workspace_id: halden,
      name,
      user_id: sampleId(priya),
      created_by: sampleId(priya),
    })),
    assets: files.map((file, index) => fileRow(file, start, index)),
  }),
})
