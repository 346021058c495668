import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/** What the AI knows of Halden. It has not been told what the company is like, its prices, and where it sells. */
const files: Record<string, string[]> = {
  'Business-Profile': [
    'Company Name: Halden Ceramics',
    'Industry: Crafts and making',
    'Business Type: Workshop with a shop',
    'Country: Norway (NO)',
    'Primary Location: Kilnveien 4',
    'City: Oslo',
    'Website: https://halden.example',
    'Customer Type: companies and private customers',
    'Delivery Model: Shipped, or fetched at the workshop',
    'Team Size: 16',
  ],
  'Services-Pricing': [
    'Offering Type: Services and products',
    'Services Offered:',
    '- Courses at the wheel',
    '- Tableware to order',
    'Products Offered:',
    '- Plates and bowls',
    '- Cups',
    '- Vases',
  ],
  'Brand-Voice': [
    'Brand Voice: Warm and plain',
    'Formality Level: 3/10',
    'Tone Guidelines: Say what it is and how it is made. No superlatives.',
  ],
  'Compliance-Rules': ['Active Compliance Frameworks:', '- gdpr'],
}

const folderId = sampleId('Wiki folder Business profile')
const pageId = (name: string) => sampleId(`Business profile ${name}`)
const by = sampleId('Maya Okafor')
const names = Object.keys(files)
const common = { workspace_id: halden, created_by: by }

export default sample({
  rows: (start) => {
    const written = { created_at: start.at(-60, '11:20'), updated_at: start.at(-60, '11:20') }
    const textOf = (name: string) => (files[name] ?? []).join('\n')
    return {
      knowledge_folders: [
        {
          ...common,
          id: folderId,
          name: 'Business profile',
          icon: '🧭',
          sort_order: 20,
          created_at: written.created_at,
        },
      ],
      pages: names.map((name, sort_order) => ({
        ...common,
        ...written,
        id: pageId(name),
        title: name,
        icon: '🧭',
        status: 'published',
        folder_id: folderId,
        sort_order,
        owner_id: by,
        source: 'ai_brain_setup',
        source_page: name,
        plain_text: textOf(name),
      })),
      blocks: names.flatMap((name) =>
        [`# ${name.replace('-', ' ')}`, ...(files[name] ?? [])].map((line, sort_order) => ({
          ...common,
          id: sampleId(`Line ${sort_order} of ${name}`),
          page_id: pageId(name),
          block_type: line.startsWith('# ') ? 'heading1' : line.startsWith('- ') ? 'bullet_list' : 'paragraph',
          content: { text: line.replace(/^[#-] /, '') },
          sort_order,
          version: 1,
        })),
      ),
      rag_indexed_documents: names.map((name) => ({
        ...common,
        id: sampleId(`Document of ${name}`),
        entity_type: 'knowledge_page',
        entity_id: pageId(name),
        status: 'indexed',
        rag_document_id: sampleId(`Document of ${name}`),
        indexed_at: written.updated_at,
        created_at: written.created_at,
        metadata: { title: name, is_restricted: false, visibility: 'all', source: 'ai_brain_setup' },
      })),
      kb_passages: names.map((name) => ({
        id: sampleId(`Passage of ${name}`),
        workspace_id: halden,
        document_id: sampleId(`Document of ${name}`),
        place: 1,
        body: textOf(name),
      })),
    }
  },
})
