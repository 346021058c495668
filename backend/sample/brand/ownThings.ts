import { readFileSync } from 'node:fs'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const maya = sampleId('Maya Okafor')
const signs: [name: string, folder: string | null, drawing: string][] = [
  [
    'Maker’s mark',
    null,
    '<circle cx="60" cy="60" r="44" fill="none" stroke="#1f3a8a" stroke-width="8"/><path d="M36 74V46l24 20 24-20v28" fill="none" stroke="#1f3a8a" stroke-width="8"/>',
  ],
  [
    'Wave for borders',
    'Borders',
    '<path d="M0 60q15-24 30 0t30 0 30 0 30 0" fill="none" stroke="#c2703d" stroke-width="8"/>',
  ],
]
const videos: [name: string, file: string, seconds: number][] = [
  ['Two cups', 'two-cups', 9],
  ['Wire cut', 'wire-cut', 6],
  ['Cobalt bottle', 'cobalt-bottle', 8],
]
const filmOf = (file: string) => new Uint8Array(readFileSync(`backend/sample/videos/films/${file}.webm`))
const filmKey = (file: string) => `${maya}/own-${file}.webm`

const own = { workspace_id: halden, user_id: maya }
const keyOf = (name: string) => `${maya}/${name.replace(/\W+/g, '-').toLowerCase()}.svg`

export default sample({
  rows: (start) => ({
    personal_asset_folders: [{ ...own, id: sampleId('Own folder Borders'), name: 'Borders' }],
    personal_assets: [
      ...signs.map(([name, folder], index) => ({
        ...own,
        id: sampleId(`Own ${name}`),
        name,
        asset_class: index === 0 ? 'logo' : 'element',
        folder_id: folder && sampleId(`Own folder ${folder}`),
        file_url: `/storage/v1/object/assets/${keyOf(name)}`,
        mime_type: 'image/svg+xml',
        data: { storageKey: keyOf(name) },
        created_at: start.at(-9, '10:00'),
      })),
      ...videos.map(([name, file, duration]) => ({
        ...own,
        id: sampleId(`Own video ${name}`),
        name,
        asset_class: 'video',
        file_url: `/storage/v1/object/assets/${filmKey(file)}`,
        mime_type: 'video/webm',
        data: { storageKey: filmKey(file), duration, width: 1280, height: 720 },
        created_at: start.at(-7, '11:00'),
      })),
      {
        ...own,
        id: sampleId('Own text About the studio'),
        name: 'About the studio',
        asset_class: 'text',
        data: { text: 'We throw, glaze and fire in Halden, in small batches.' },
        created_at: start.at(-9, '10:05'),
      },
      {
        ...own,
        id: sampleId('Own kit Market stall'),
        name: 'Market stall',
        asset_class: 'brand_kit',
        data: { assets: [sampleId('Own Maker’s mark'), sampleId('Own text About the studio')] },
        created_at: start.at(-8, '09:00'),
      },
    ],
  }),
  files: () => [
    ...signs.map(([name, , drawing]) => ({
      bucket: 'assets',
      name: keyOf(name),
      type: 'image/svg+xml',
      content: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 120">${drawing}</svg>`,
      by: maya,
    })),
    ...videos.map(([, file]) => ({
      bucket: 'assets',
      name: filmKey(file),
      type: 'video/webm',
      content: filmOf(file),
      by: maya,
    })),
  ],
})
