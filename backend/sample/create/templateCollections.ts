import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/** Where the templates of the workspace stand together. */
const collections = [
  ['Spring fair', 'Posters, badges and signs for the booth'],
  ['Wholesale', 'Price lists and cards for retailers'],
  ['Web shop', 'Labels, inserts and posts'],
]

export default sample({
  rows: () => ({
    workspace_template_collections: collections.map(([name = '', description], sort_order) => ({
      id: sampleId(`Templates ${name}`),
      workspace_id: halden,
      name,
      slug: name.toLowerCase().replaceAll(' ', '-'),
      description,
      project_type: 'design',
      sort_order,
      is_published: true,
    })),
  }),
})
