import { strToU8 } from 'fflate'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { sheetPicture } from '~/backend/sample/files/assets/manuals'

/** Who comes to the spring fair. The address of one portrait leads to a page, as it happens when people copy it. */
const people: [name: string, role: string, portrait?: string][] = [
  ['Maya Okafor', 'Exhibitor'],
  ['Samir Haddad', 'Staff'],
  ['Jonas Lind', 'Exhibitor'],
  ['Priya Raman', 'Press'],
  ['Aiko Maeda', 'Exhibitor'],
  ['Elin Berg', 'Staff', 'https://halden.example/contact'],
  ['Leila Hassan', 'Staff'],
  ['Oskar Nyman', 'Exhibitor'],
  ['Nadia Rossi', 'Staff'],
  ['Freya Holm', 'Press'],
  ['Marco Conti', 'Staff'],
  ['Bilal Khan', 'Staff'],
  ['Tomas Novak', 'Staff'],
  ['Ida Solheim', 'Visitor'],
]

const portraitOf = (name: string) => `https://halden.example/people/${name.toLowerCase().replace(' ', '-')}.svg`
const table = strToU8(
  [
    'Name,Role,Portrait',
    ...people.map(([name, role, portrait = portraitOf(name)]) => `${name},${role},${portrait}`),
  ].join('\n'),
)

const priya = sampleId('Priya Raman')
const storageKey = `${priya}/fair-badges-${sampleId('File fair-badges.csv').slice(0, 8)}.csv`
const previewKey = `${halden}/assets/${sampleId('File fair-badges.csv')}/preview.svg`

export default sample({
  rows: (start) => ({
    assets: [
      {
        id: sampleId('File fair-badges.csv'),
        workspace_id: halden,
        folder_id: sampleId('Folder Shop'),
        user_id: priya,
        name: 'fair-badges.csv',
        type: 'document',
        url: `/storage/v1/object/assets/${storageKey}`,
        size: table.length,
        metadata: { storageKey, mimeType: 'text/csv', thumbKey: previewKey, previewKey },
        created_by: priya,
        created_at: start.at(-50, '10:00'),
      },
    ],
    brand_hub_placeholders: [
      { name: 'Name', kind: 'text', variable_key: 'name' },
      { name: 'Role', kind: 'text', variable_key: 'role' },
      { name: 'Portrait', kind: 'image', variable_key: 'portrait' },
    ].map((row) => ({
      ...row,
      id: sampleId(`Placeholder ${row.name}`),
      workspace_id: halden,
      source_type: 'free_input',
      state: 'active',
      created_by: priya,
      created_at: start.at(-50, '10:00'),
    })),
  }),
  files: () => [
    { bucket: 'assets', name: storageKey, type: 'text/csv', content: table, by: priya },
    {
      bucket: 'assets',
      name: previewKey,
      type: 'image/svg+xml',
      content: sheetPicture('#b9563a', true),
      by: priya,
    },
  ],
})
