import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { cardTemplate } from './designs/businessCard'
import { drawTemplate, houseTemplates } from './designs/catalogue'
import { type DrawnPage, storedPages } from './designs/drawing'
import { fairBadge } from './designs/fairBadge'
import { houseTemplateId, menuTemplate } from './designs/menuTemplate'
import { drawingOf, pictureFileOf, pictureOf } from './designs/pictureOf'
import { catalogue } from './designs/sharedTemplates'
import { boxLabel, cobaltBottle } from './designs/smallDesigns'
import { photoTemplateFiles, photoTemplates } from './projects/photoTemplates'

/** Whose templates the catalogue holds. Nobody works there, so it shows in no list of workspaces. */
const owner = sampleId('Zorvex Templates')

const categories = [
  { slug: 'poster', name: 'Poster', no: 'Plakat' },
  { slug: 'social', name: 'Social', no: 'Sosiale medier' },
  { slug: 'menu', name: 'Menu', no: 'Meny' },
  { slug: 'label', name: 'Labels and tags', no: 'Etiketter og lapper' },
  { slug: 'presentation', name: 'Presentation', no: 'Presentasjon' },
  { slug: 'events', name: 'Events', no: 'Arrangementer', above: 'poster' },
  { slug: 'openings', name: 'Openings', no: 'Åpninger', above: 'poster' },
  { slug: 'sales', name: 'Sale', no: 'Salg', above: 'poster' },
  { slug: 'courses', name: 'Courses', no: 'Kurs', above: 'poster' },
  { slug: 'posts', name: 'Posts', no: 'Innlegg', above: 'social' },
  { slug: 'stories', name: 'Stories', no: 'Historier', above: 'social' },
]

const templates = catalogue.map((template, sort_order) => {
  const id = sampleId(`Template ${template.name}`)
  const { pages, ...size } = drawTemplate(template)
  const stored = storedPages(`template-${sort_order + 1}`, pages)
  const picture = pictureFileOf(stored[0], id, sampleId('Maya Okafor'), owner)
  const { name, category, below, isDrawing, tags } = template
  const row = {
    id,
    workspace_id: owner,
    scope: 'master',
    status: 'published',
    project_type: 'design',
    name,
    title_en: name,
    category,
    subcategory: below,
    tags,
    ...size,
    page_count: pages.length,
    // Years ago a template was one drawing.
    pages: isDrawing ? stored.map((page) => ({ ...page, elements: [], svg: drawingOf(page) })) : stored,
    project_data: size.unit === 'px' ? {} : { source_px_per_inch: 96, source_unit: size.unit },
    thumbnail_url: picture.address,
    sort_order,
    is_public: true,
  }
  return { row, picture: picture.file }
})

/** What the templates for the fair ask for, by what stands there until somebody says it. */
const fairFields: { [words: string]: [name: string, tag: string] | undefined } = {
  'Booth B12': ['Booth', 'booth'],
  'See you\nat B12': ['Booth', 'booth'],
  'Open\n10 to 18': ['Opening hours', 'opening_hours'],
  'Until Sunday': ['Opening hours', 'opening_hours'],
}

const withFields = (pages: DrawnPage[]): DrawnPage[] =>
  pages.map((page) => ({
    ...page,
    elements: page.elements.map((element) => {
      const [name, mergeTag] = (typeof element.text === 'string' && fairFields[element.text]) || []
      return name ? { ...element, name, mergeTag, mergeField: 'text' } : element
    }),
  }))

const inHouse = (start: SampleStart) =>
  [
    {
      name: 'Business card',
      category: 'Cards',
      use_count: 14,
      width: 89,
      height: 51,
      unit: 'mm',
      content: cardTemplate,
    },
    {
      name: 'Fair badge',
      category: 'Spring fair',
      use_count: 6,
      width: 600,
      height: 900,
      unit: 'px',
      content: fairBadge,
    },
    {
      name: 'Box label, plain',
      category: 'Labels',
      use_count: 31,
      width: 600,
      height: 360,
      unit: 'px',
      content: { pages: boxLabel, designMetadata: {} },
    },
    {
      name: 'Monthly glaze',
      category: 'Posts',
      use_count: 9,
      width: 1080,
      height: 1080,
      unit: 'px',
      content: { pages: cobaltBottle, designMetadata: {} },
    },
    {
      id: houseTemplateId('Havn menu card'),
      name: 'Havn menu card',
      category: 'Menus',
      use_count: 3,
      width: 148,
      height: 210,
      unit: 'mm',
      content: { pages: menuTemplate, designMetadata: { source_px_per_inch: 96, source_unit: 'mm' } },
    },
    ...houseTemplates.map(({ name, category, tags, ...drawn }, index) => {
      const { pages, ...size } = drawTemplate({ name, ...drawn })
      const scale = size.unit === 'px' ? {} : { source_px_per_inch: 96, source_unit: size.unit }
      const content = { pages: storedPages(`house-${index + 1}`, withFields(pages)), designMetadata: scale }
      const use_count = category === 'Autumn sale' ? 2 : 0
      return { id: houseTemplateId(name), name, category, tags, use_count, ...size, content }
    }),
  ].map(({ content, name, ...size }, index) => ({
    id: sampleId(name),
    ...size,
    workspace_id: halden,
    scope: 'tenant',
    status: 'published',
    project_type: 'design',
    name,
    title_en: name,
    page_count: content.pages.length,
    pages: content.pages,
    permissions: 'template_permission' in content.designMetadata ? content.designMetadata.template_permission : {},
    project_data: content.designMetadata,
    thumbnail_url: pictureOf(content.pages[0]),
    created_by: sampleId('Maya Okafor'),
    created_at: start.at(-95 - index, '10:00'),
    updated_at: start.at(-95 - index, '10:00'),
  }))

export default sample({
  rows: (start) => ({
    workspaces: [{ id: owner, name: 'Zorvex Templates', slug: 'zorvex-templates', brand_slug: 'zorvex' }],
    template_categories: categories.map(({ slug, name, no, above }, sort_order) => ({
      id: sampleId(`Category ${slug}`),
      slug,
      name,
      translations: { no },
      parent_id: above ? sampleId(`Category ${above}`) : null,
      sort_order,
    })),
    design_templates: [...templates.map(({ row }) => row), ...inHouse(start), ...photoTemplates(start)],
  }),
  files: () => [...templates.map(({ picture }) => picture), ...photoTemplateFiles],
})
