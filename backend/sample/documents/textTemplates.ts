import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { parsePermissionPreset } from '~/packages/core/documents/permissionPreset'

const line = '<p></p>'

/** What everybody can begin with. */
const catalogue = [
  {
    name: 'Letter',
    category: 'correspondence',
    description: 'On one page, with a place for both addresses',
    tags: ['post', 'formal'],
    html: `<p>Your company<br>Street 1<br>0000 City</p>${line}<p>Name of the recipient<br>Street 2<br>0000 City</p>${line}<h2>What this letter is about</h2><p>Dear …,</p><p>Begin with what you want the reader to know or do. One thought per paragraph is enough.</p><p>Say when you need an answer, and how to reach you.</p><p>Kind regards,</p>${line}<p>Your name</p>`,
  },
  {
    name: 'Meeting notes',
    category: 'meetings',
    description: 'Who was there, what was decided, who does what',
    tags: ['notes', 'minutes'],
    html: `<h1>Meeting notes</h1><p><strong>Date:</strong> </p><p><strong>Present:</strong> </p><h2>What we talked about</h2><ul><li><p>First subject</p></li><li><p>Second subject</p></li></ul><h2>What we decided</h2><ol><li><p>First decision</p></li></ol><h2>Who does what</h2><ul data-type="taskList"><li data-type="taskItem" data-checked="false"><p>Task, name, day</p></li><li data-type="taskItem" data-checked="false"><p>Task, name, day</p></li></ul>`,
  },
  {
    name: 'Report',
    category: 'reports',
    description: 'With a summary at the top and sources at the end',
    tags: ['summary', 'findings'],
    html: `<h1>Title of the report</h1><p>Who wrote it, and when</p><h2>In short</h2><p>Three sentences for those who read no further.</p><h2>What we looked at</h2><p>Where the figures come from, and what they leave out.</p><h2>What we found</h2><table><tbody><tr><th><p>What</p></th><th><p>Before</p></th><th><p>Now</p></th></tr><tr><td><p>First figure</p></td><td><p></p></td><td><p></p></td></tr><tr><td><p>Second figure</p></td><td><p></p></td><td><p></p></td></tr></tbody></table><h2>What we suggest</h2><ol><li><p>First step</p></li><li><p>Second step</p></li></ol>`,
  },
]

const ofWorkspace = [
  {
    name: 'Press release',
    category: 'Press',
    description: 'For new collections and openings',
    tags: ['news', 'media'],
    preset: 'tight',
    html: `<p>PRESS RELEASE · Oslo, day and month</p><h1>The news in one line</h1><p><strong>Who does what, when and where: everything that a newspaper needs if it prints only this paragraph.</strong></p><p>Why it matters, with one figure that is easy to remember.</p><blockquote><p>“One sentence that somebody would really say.”</p></blockquote><p>Name, role</p><h2>About Halden Ceramics</h2><p>Halden Ceramics makes tableware by hand in Oslo. Each piece is thrown, glazed and fired in the same studio.</p><h3>For the press</h3><p>Maya Okafor, maya@halden.example</p>`,
  },
  {
    name: 'Offer',
    category: 'Sales',
    description: 'For shops and restaurants that ask for the first time',
    tags: ['quote', 'wholesale'],
    preset: 'loose',
    html: `<h1>An offer for …</h1><p>Thank you for your interest in our tableware. This is what we suggest:</p><table><tbody><tr><th><p>Piece</p></th><th><p>Number</p></th><th><p>Price</p></th></tr><tr><td><p></p></td><td><p></p></td><td><p></p></td></tr><tr><td><p></p></td><td><p></p></td><td><p></p></td></tr></tbody></table><h2>Delivery</h2><p>Within three weeks, packed in paper and straw.</p><p>This offer holds for 30 days.</p>`,
  },
  {
    name: 'Price sheet',
    category: 'Sales',
    description: 'One collection on one page',
    tags: ['prices', 'wholesale'],
    preset: 'unrestricted',
    html: `<h1>Prices, collection</h1><p>For shops, without VAT</p><table><tbody><tr><th><p>Piece</p></th><th><p>Glaze</p></th><th><p>Price</p></th></tr><tr><td><p>Cup</p></td><td><p>Cobalt</p></td><td><p></p></td></tr><tr><td><p>Plate</p></td><td><p>Celadon</p></td><td><p></p></td></tr><tr><td><p>Bowl</p></td><td><p>Ochre</p></td><td><p></p></td></tr></tbody></table><p>Breakages are replaced when a photo reaches us within five days.</p>`,
  },
]

const paper = { size: 'a4', measurementUnit: 'cm' }

/** Texts to begin with: those that everybody has, and those of the team. */
export default sample({
  rows: (start) => {
    const common = { project_type: 'document', status: 'published', width: 210, height: 297, unit: 'mm' }
    return {
      design_templates: [
        ...catalogue.map(({ html, ...said }, sort_order) => ({
          ...common,
          ...said,
          id: sampleId(`Text template ${said.name}`),
          workspace_id: sampleId('Zorvex Templates'),
          scope: 'master',
          title_en: said.name,
          sort_order,
          is_public: true,
          parsed_data: { html: `<section>${html}</section>`, page_settings: paper },
        })),
        ...ofWorkspace.map(({ html, preset, ...said }, index) => ({
          ...common,
          ...said,
          id: sampleId(`Text template ${said.name}`),
          workspace_id: halden,
          scope: 'tenant',
          title_en: said.name,
          permissions: { ...parsePermissionPreset({ preset }) },
          parsed_data: { html: `<section>${html}</section>`, page_settings: paper },
          created_by: sampleId('Maya Okafor'),
          created_at: start.at(-45 - index, '10:00'),
          updated_at: start.at(-45 - index, '10:00'),
        })),
      ],
      // Written, not designed: it opens in the editor for documents as well.
      hub_proposal_templates: [
        {
          id: sampleId('Template Cover letter'),
          workspace_id: halden,
          name: 'Cover letter',
          description: 'Goes with each first offer',
          template_type: 'proposal',
          category: 'sales',
          html_content:
            '<h1>Thank you for your interest</h1><p>Dear {{client_name}},</p><p>With this letter you get our offer. Each piece is made by hand in Oslo, so two are never quite the same.</p><p>Call us if you want to see them before you decide.</p>',
          json_content: { status: 'published' },
          created_by: sampleId('Maya Okafor'),
          created_at: start.at(-60, '10:00'),
        },
      ],
    }
  },
})
