import { glazes, logo, plates, portrait, shelf } from './assets/pictures'
import {
  filmPicture,
  firingLog,
  glazingFilm,
  kilnAlarm,
  manualPdf,
  sheetPicture,
  shootPlan,
  soundPicture,
  wordType,
} from './assets/manuals'
import { colors } from '~/backend/sample/create/designs/drawing'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const { pine, terracotta, ember, ochre, cobalt, celadon, sand, chalk } = colors

export type PictureFile = [name: string, folder: string, by: string, picture: string, type?: string]

const freya = 'Freya Holm'
const aiko = 'Aiko Maeda'
const priya = 'Priya Raman'
const folders = ['Tableware', 'Kiln shots', 'Glazes', 'Shop', 'Logo', 'Kiln manuals']
const colorOf: Record<string, string> = { Tableware: 'blue', Glazes: 'teal', Shop: 'green', 'Kiln manuals': 'orange' }

/** The newest first. */
export const files: PictureFile[] = [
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

/** Where the file lies: with the person who brought it. */
const keyOf = (name: string, by: string, ending: string) =>
  `${sampleId(by)}/${name.toLowerCase().replace(/[^a-z0-9]+/g, '-')}-${sampleId(`File ${name}`).slice(0, 8)}.${ending}`

export const drawingOf = (picture: string) => decodeURIComponent(picture.slice(picture.indexOf(',') + 1))

/** One file in each state, and words by which some are found. */
const states: Record<string, string> = {
  'Red glazes': 'draft',
  'Price cards': 'outdated',
  'Stamp for boxes': 'archived',
  'Sign for the fair': 'obsolete',
}
const tags: Record<string, string[]> = {
  'Cobalt bottle': ['cobalt', 'bottle'],
  'Blue glazes': ['cobalt'],
  'Studio shelf': ['press'],
}

/** One that needs an approval, and one that stays in the house. */
const rules: Record<string, { [rule: string]: string }> = {
  'Glaze chart 2026': { download_rule: 'require_approval', share_rule: 'require_approval' },
  'Test tiles, cone 8': { share_rule: 'deny', publish_rule: 'deny' },
}

const fileRow = ([name, folder, by, picture, type = 'image']: PictureFile, start: SampleStart, index: number) => {
  const storageKey = keyOf(name, by, 'svg')
  return {
    id: sampleId(`File ${name}`),
    workspace_id: halden,
    folder_id: sampleId(`Folder ${folder}`),
    user_id: sampleId(by),
    name,
    type,
    url: `/storage/v1/object/assets/${storageKey}`,
    size: drawingOf(picture).length,
    state: states[name] ?? 'active',
    tags: tags[name],
    restrictions: rules[name],
    source_integration: fromSlack.includes(name) ? 'slack' : null,
    // A drawing this small is its own preview.
    metadata: { storageKey, thumbKey: storageKey, mimeType: 'image/svg+xml', width: 400, height: 400 },
    created_by: sampleId(by),
    created_at: start.at(-Math.floor(index * 0.75), index % 2 ? '08:20' : '07:40'),
  }
}

/** Longer ago than Home looks back. */
const manuals = [
  {
    name: 'Kiln manual.pdf',
    type: 'document',
    mime: 'application/pdf',
    content: manualPdf(),
    picture: sheetPicture('#b8563a'),
  },
  { name: 'Shoot plan.docx', type: 'document', mime: wordType, content: shootPlan(), picture: sheetPicture('#33483f') },
  {
    name: 'Firing log.csv',
    type: 'document',
    mime: 'text/csv',
    content: firingLog(),
    picture: sheetPicture('#9fb8b2', true),
  },
  {
    name: 'Glazing in ten minutes.webm',
    type: 'video',
    mime: 'video/webm',
    content: glazingFilm(),
    picture: filmPicture(),
  },
  { name: 'Kiln alarm.wav', type: 'other', mime: 'audio/wav', content: kilnAlarm(), picture: soundPicture() },
].map((file) => ({
  ...file,
  previewKey: `${halden}/assets/${sampleId(`File ${file.name}`)}/preview.svg`,
  storageKey: keyOf(file.name.replace(/\.\w+$/, ''), 'Bilal Khan', file.name.split('.').at(-1)!),
}))

const bilal = sampleId('Bilal Khan')
const bottle = sampleId('File Cobalt bottle')

export default sample({
  rows: (start) => ({
    folders: [
      ...folders.map((name) => ({
        id: sampleId(`Folder ${name}`),
        workspace_id: halden,
        name,
        color: colorOf[name],
        user_id: sampleId(priya),
        created_by: sampleId(priya),
      })),
      {
        id: sampleId('Personal folder Freya'),
        workspace_id: halden,
        name: 'Personal',
        is_personal: true,
        user_id: sampleId(freya),
        created_by: sampleId(freya),
      },
    ],
    assets: [
      ...files.map((file, index) => fileRow(file, start, index)),
      ...manuals.map(({ name, type, mime, content, storageKey, previewKey }, index) => ({
        id: sampleId(`File ${name}`),
        workspace_id: halden,
        folder_id: sampleId('Folder Kiln manuals'),
        user_id: bilal,
        name,
        type,
        url: `/storage/v1/object/assets/${storageKey}`,
        size: content.length,
        metadata: { storageKey, mimeType: mime, thumbKey: previewKey, previewKey },
        created_by: bilal,
        created_at: start.at(-60 - index, '10:00'),
      })),
    ],
    asset_comments: [
      {
        id: sampleId('Comment on the blue'),
        asset_id: bottle,
        workspace_id: halden,
        content: `The blue is right now. @[${freya}](${sampleId(freya)}) could the left edge be a little lighter? It has to stand on paper, too.`,
        created_by: sampleId(aiko),
        created_at: start.at(-2, '16:20'),
      },
      {
        id: sampleId('Comment on the edge'),
        asset_id: bottle,
        workspace_id: halden,
        content: 'Done. I also made:\n\n- a **square cut** for the shop\n- one without the arch',
        created_by: sampleId(freya),
        created_at: start.at(-1, '09:05'),
      },
    ],
  }),
  files: () => [
    ...files.map(([name, , by, picture]) => ({
      bucket: 'assets',
      name: keyOf(name, by, 'svg'),
      type: 'image/svg+xml',
      content: drawingOf(picture),
      by: sampleId(by),
    })),
    ...manuals.map(({ storageKey, mime, content }) => ({
      bucket: 'assets',
      name: storageKey,
      type: mime,
      content,
      by: bilal,
    })),
    ...manuals.map(({ previewKey, picture }) => ({
      bucket: 'assets',
      name: previewKey,
      type: 'image/svg+xml',
      content: picture,
      by: bilal,
    })),
  ],
})
