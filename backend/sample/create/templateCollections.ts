import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { houseTemplates } from './designs/catalogue'
import { houseTemplateId } from './designs/menuTemplate'

/** The categories of the workspace, the last one within another, and their names in Norwegian. */
const categories = [
  ['Print', 'Trykk'],
  ['Social', 'Sosiale medier'],
  ['Fair', 'Messe'],
  ['Restaurants', 'Restauranter', 'Print'],
]
const idOfCategory = (name: string) => sampleId(`Templates in ${name}`)

/** Where the templates of the workspace stand together, each below a category. */
const collections = [
  ['Labels', 'For boxes, bottles and gifts', 'Print', 'Etiketter'],
  ['Cards', 'Business cards and thanks', 'Print', 'Kort'],
  ['Menus', 'For the restaurants that we set the table for', 'Restaurants', 'Menyer'],
  ['Posts', 'For the feed and for stories', 'Social', 'Innlegg'],
  ['Autumn sale', 'Post, story and banner for September', 'Social', 'Høstsalg'],
  ['Spring fair', 'Posters, badges and signs for the booth', 'Fair', 'Vårmesse'],
  ['Wholesale', 'Price lists and cards for retailers', 'Fair', 'Engros'],
]

/** By what people narrow the labels. */
const facets = [
  { name: 'Season', values: ['Spring', 'Summer', 'Autumn', 'Winter'] },
  { name: 'Language', values: ['English', 'Norsk'] },
]
const idOfCollection = (name: string) => sampleId(`Templates ${name}`)

/** The same for the catalogue, each below a category. Those without templates are not published yet. */
const catalogue = sampleId('Zorvex Templates')
const shelves = [
  ['Shops and cafés', 'Menus, price lists and signs', 'Businesses'],
  ['Studios and agencies', 'Offers, reports and cards', 'Businesses'],
  ['Seasons', 'For holidays and sales', 'Occasions'],
]

export default sample({
  rows: () => ({
    workspace_template_categories: [
      ...['Businesses', 'Occasions'].map((name, sort_order) => ({
        id: sampleId(`Catalogue ${name}`),
        workspace_id: catalogue,
        name,
        project_type: 'design',
        sort_order,
      })),
      ...categories.map(([name = '', , above], sort_order) => ({
        id: idOfCategory(name),
        workspace_id: halden,
        name,
        parent_id: above ? idOfCategory(above) : null,
        project_type: 'design',
        sort_order,
      })),
    ],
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
      ...collections.map(([name = '', description, category], sort_order) => ({
        id: idOfCollection(name),
        workspace_id: halden,
        category_id: idOfCategory(category ?? ''),
        name,
        slug: name.toLowerCase().replaceAll(' ', '-'),
        description,
        project_type: 'design',
        sort_order,
        is_published: true,
        bundle_enabled: name === 'Autumn sale',
      })),
      // Where Maya copies what the shop needs, too.
      {
        id: sampleId('Templates for the counter'),
        workspace_id: sampleId('Halden Shop'),
        name: 'For the counter',
        project_type: 'design',
        sort_order: 0,
        is_published: true,
      },
    ],
    template_category_translations: categories.map(([category = '', name = '']) => ({
      workspace_id: halden,
      category_id: idOfCategory(category),
      lang: 'no',
      name,
    })),
    collection_translations: collections.map(([collection = '', , , name = '']) => ({
      workspace_id: halden,
      collection_id: idOfCollection(collection),
      lang: 'no',
      name,
    })),
    template_collection_visibility_groups: [
      { workspace_id: halden, collection_id: idOfCollection('Wholesale'), group_id: sampleId('Group Sales') },
    ],
    studio_template_facets: facets.map(({ name }, sort_order) => ({
      id: sampleId(`Filter ${name}`),
      workspace_id: halden,
      collection_id: idOfCollection('Labels'),
      name,
      sort_order,
    })),
    studio_template_facet_values: facets.flatMap(({ name, values }) =>
      values.map((label, sort_order) => ({
        id: sampleId(`Filter value ${label}`),
        workspace_id: halden,
        facet_id: sampleId(`Filter ${name}`),
        label,
        sort_order,
      })),
    ),
    studio_template_facet_assignments: houseTemplates.flatMap(({ name, tags }) =>
      tags.map((tag) => ({
        workspace_id: halden,
        template_id: houseTemplateId(name),
        facet_value_id: sampleId(`Filter value ${tag}`),
      })),
    ),
  }),
})
