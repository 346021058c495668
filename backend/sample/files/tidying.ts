import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const freya = sampleId('Freya Holm')
const file = (name: string) => sampleId(`File ${name}`)

/** What AI proposed in its last look at the folder, before somebody closed the tab. */
const proposals: [name: string, tags: string[] | null, title?: string][] = [
  ['Pine vase', ['vase', 'pine'], 'Pine vase on a chalk ground'],
  ['Ochre jar', ['jar', 'ochre']],
  ['Breakfast bowl', ['bowl', 'cobalt'], 'Breakfast bowl in cobalt'],
  ['Celadon bottle', ['bottle', 'celadon']],
  ['Tasting plates', null],
]

export default sample({
  rows: (start) => ({
    analysis_runs: [
      {
        id: sampleId('Analysis of Tableware'),
        workspace_id: halden,
        folder_id: sampleId('Folder Tableware'),
        total_assets: 11,
        processed_assets: 5,
        suggestions_created: 5,
        created_by: freya,
        created_at: start.at(-1, '15:10'),
        updated_at: start.at(-1, '15:12'),
      },
    ],
    ai_suggestions: proposals.map(([name, suggested_tags, title], index) => ({
      id: sampleId(`Suggestion for ${name}`),
      workspace_id: halden,
      asset_id: file(name),
      suggestion_type: suggested_tags ? 'auto_tag' : 'folder_move',
      suggested_tags,
      suggested_folder_id: suggested_tags ? null : sampleId('Folder Shop'),
      details: title ? { suggested_title: title } : {},
      created_by: freya,
      created_at: start.at(-1, `15:1${index % 3}`),
    })),
    asset_analyses: proposals.map(([name]) => ({
      id: sampleId(`Look at ${name}`),
      workspace_id: halden,
      asset_id: file(name),
    })),
    starred_assets: ['Cobalt bottle', 'Glaze chart 2026'].map((name) => ({
      id: sampleId(`Star of ${name}`),
      user_id: sampleId('Maya Okafor'),
      asset_id: file(name),
    })),
    acc_activity_log: [
      {
        id: sampleId('Refused sign-in'),
        action: 'sso_login_failed',
        resource: 'sign_in',
        actor_user_id: sampleId('Ida Solheim'),
        target_tenant: halden,
        details: { result: 'denied', name: 'ida@halden.example' },
        created_at: start.at(-2, '07:58'),
      },
      {
        id: sampleId('New secret'),
        action: 'secret_rotated',
        resource: 'secret',
        actor_user_id: sampleId('Samir Haddad'),
        target_tenant: halden,
        details: { name: 'Web shop' },
        created_at: start.at(-4, '13:20'),
      },
    ],
  }),
})
