import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/** Where the templates of the workspace stand together. */
const collections = [
  ['Spring fair', 'Posters, badges and signs for the booth'],
  ['Wholesale', 'Price lists and cards for retailers'],
  ['Web shop', 'Labels, inserts and posts'],
]

/** The same for the catalogue, each below a category. Those without templates are not published yet. */
const catalogue = sampleId('Zorvex Templates')
const shelves = [
  ['Shops and cafés', 'Menus, price lists and signs', 'Businesses'],
  ['Studios and agencies', 'Offers, reports and cards', 'Businesses'],
  ['Seasons', 'For holidays and sales', 'Occasions'],
]

export default sample({
  rows: () => ({
    workspace_template_categories: ['Businesses', 'Occasions'].map((name, sort_order) => ({
      id: sampleId(`Catalogue ${name}`),
      workspace_id: catalogue,
      name,
      project_type: 'design',
      sort_order,
    })),
    workspace_template_collections: [
      ...shelves.map(([name = '', description, category], sort_order) => ({
        id: sampleId(`Catalogue ${name}`),
        workspace_id: catalogue,
        category_id: sampleId(`Catalogue ${category}`),
        name,
        slug: name.toLowerCase().replaceAll(' ', '-'),
        description,
        project_type: 'design',
        sort_order,
        is_published: name === 'Shops and cafés',
      })),
      ...collections.map(([name = '', description], sort_order) => ({
        id: sampleId(`Templates ${name}`),
        workspace_id: halden,
        name,
        slug: name.toLowerCase().replaceAll(' ', '-'),
        description,
        project_type: 'design',
        sort_order,
        is_published: true,
      })),
    ],
  }),
})
