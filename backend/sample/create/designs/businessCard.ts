import { sampleId } from '~/backend/server/samples/sample'
import { companyPhone } from '~/backend/sample/core/workspaces'
import { colors, type DrawnPage, rectangle, storedPages, text } from './drawing'
import { vessel } from './vessels'

const { pine, terracotta, chalk } = colors
/** 89 × 51 mm on paper. */
const card = { width: 1051, height: 602, background: { type: 'color', color: chalk } } as const
const small = { size: 30, fill: pine }

type Person = { name: string; role: string }

/** Follows what the company says of itself. */
const follows = (companyField: string, words: string) => ({ ...small, companyField, brandAssetSnapshot: words })

const pagesFor = ({ name, role }: Person): DrawnPage[] => [
  {
    ...card,
    name: 'Front',
    elements: [
      rectangle(0, 0, 330, 602, pine, { name: 'Ground' }),
      vessel('bottle', 165, 470, 340, chalk),
      text(390, 90, 600, name, { size: 64, fill: pine, weight: '700' }),
      text(390, 168, 600, role, { ...small, fill: terracotta }),
      text(390, 360, 600, companyPhone, follows('phone', companyPhone)),
      text(390, 410, 600, 'Ovnsgata 4', follows('address.line1', 'Ovnsgata 4')),
      text(390, 460, 600, 'Halden Ceramics, Oslo', small),
    ],
  },
  {
    ...card,
    name: 'Back',
    background: { type: 'color', color: pine },
    elements: [text(75, 255, 900, 'Tableware for long evenings', { size: 58, fill: chalk, align: 'center' })],
  },
]

/** Who uses the template writes their own name and role, and changes nothing else. */
const rules = {
  template_permission: { locked: true, design_download: 'allow', design_print: 'allow', design_share: 'deny' },
  element_permissions: Object.fromEntries(
    [3, 4].map((number) => [`businessCard-1-${number}`, { text_editContent: 'allow' }]),
  ),
}

const contentFor = (person: Person) => ({
  pages: storedPages('businessCard', pagesFor(person)),
  designMetadata: { ...rules, source_px_per_inch: 300, source_unit: 'mm' },
})

export const cardTemplate = contentFor({ name: 'Your name', role: 'Your role' })
const madeFromIt = contentFor({ name: 'Jonas Lind', role: 'Sales' })
export const cardOfJonas = {
  ...madeFromIt,
  designMetadata: {
    ...madeFromIt.designMetadata,
    source_template_id: sampleId('Business card'),
    source_template_name: 'Business card',
  },
}
