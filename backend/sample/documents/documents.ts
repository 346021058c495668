import { letter } from '~/backend/sample/create/projects/pictures'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { countWords } from '~/packages/core/documents/countWords'
import { handbookText } from './documents/handbookText'
import { sources } from './documents/sources'

const paper = { size: 'a4', measurementUnit: 'cm' }

const handbook = sampleId('Kiln handbook, document')
const handbookFile = `${halden}/${handbook}/handbook.json`
const author = sampleId('Bilal Khan')

/** Documents of the team in each of their places: shared with all, in a folder, and for one person alone. */
export default sample({
  rows: (start) => {
    const document = (name: string, by: string, daysAgo: number, picture: string) => ({
      id: sampleId(`${name}, document`),
      workspace_id: halden,
      name,
      project_type: 'document',
      page_settings: paper,
      thumbnail_url: picture,
      created_by: sampleId(by),
      created_at: start.at(-daysAgo - 20, '10:20'),
      updated_at: start.at(-daysAgo, '15:05'),
    })
    const written = (content: string) => ({ content, word_count: countWords(content) })
    return {
      workspace_document_projects: [
        {
          ...document(
            'Kiln handbook',
            'Bilal Khan',
            11,
            letter('Kiln handbook', [220, 180, 236], [236, 228, 236], [236, 190]),
          ),
          word_count: countWords(handbookText()),
          content_storage_key: handbookFile,
          current_version: 1,
        },
        {
          ...document('Terms for shops', 'Jonas Lind', 30, letter('Terms for shops', [236, 200], [230, 236], [180])),
          ...written(
            '<h1>Terms for shops</h1><p>Orders leave the studio within three weeks. Shops pay within 30 days.</p><ol><li>Breakages are replaced when a photo reaches us within five days.</li><li>The price list holds for half a year.</li></ol>',
          ),
          folder_id: sampleId('Folder Shop'),
        },
        {
          ...document('Visit form, studio', 'Maya Okafor', 35, letter('Visit form', [160, 200], [120, 180], [140])),
          ...written(
            '<h1>Visit to the studio</h1><p>Name: <span data-form-field="text"></span></p><p>Day: <span data-form-field="date"></span></p><p><span data-form-field="checkbox" data-label="Would like to try the wheel"></span></p><p><span data-form-field="checkbox" data-label="Agrees to photos"></span></p>',
          ),
        },
        {
          ...document('Kiln budget, draft', 'Samir Haddad', 4, letter('Kiln budget', [200, 236], [236, 160], [220])),
          ...written(
            '<h1>Kiln budget, draft</h1><p>New elements for Kiln 2 before the summer, a fourth kiln next year.</p>',
          ),
        },
      ],
      document_sources: sources.map(({ tag, ...details }) => ({
        id: sampleId(`Source ${tag}`),
        workspace_id: halden,
        tag,
        details,
        created_by: author,
      })),
      design_versions: [
        {
          workspace_id: halden,
          design_id: handbook,
          project_type: 'document',
          version_number: 1,
          content_storage_key: handbookFile,
          created_by: author,
          created_at: start.at(-11, '15:05'),
        },
      ],
      canvas_design_collaborators: [
        { user_id: sampleId('Maya Okafor'), email: 'maya@halden.example' },
        ...['Studio', 'Sales', 'Shop'].map((group) => ({ group_id: sampleId(`Group ${group}`) })),
      ].map((invited) => ({
        workspace_id: halden,
        design_id: handbook,
        role: 'editor',
        created_by: author,
        ...invited,
      })),
    }
  },
  files: () => [
    {
      bucket: 'document-bodies',
      name: handbookFile,
      type: 'application/json',
      content: JSON.stringify({ content: handbookText(), page_settings: paper, name: 'Kiln handbook' }),
      by: author,
    },
  ],
})
