import { sampleId } from '~/backend/server/samples/sample'
import { companyPhone } from '~/backend/sample/core/workspaces'
import { colors, type DrawnPage, rectangle, storedPages, text } from './drawing'
import { vessel } from './vessels'

const { pine, terracotta, chalk } = colors
/** 89 × 51 mm on paper. */
const card = { width: 1051, height: 602, background: { type: 'color', color: chalk } } as const
const small = { size: 30, fill: pine }

type Person = { name: string; role: string; phone: string }

/** Follows what the company says of itself. */
const follows = (companyField: string, words: string) => ({ ...small, companyField, brandAssetSnapshot: words })

/** What people fill in before they begin with the template. */
const asks = (name: string, mergeTag: string, mergeField = 'text') => ({ name, mergeTag, mergeField })

const pagesFor = ({ name, role, phone }: Person): DrawnPage[] => [
  {
    ...card,
    name: 'Front',
    elements: [
      rectangle(0, 0, 330, 602, pine, { name: 'Ground' }),
      vessel('bottle', 165, 470, 340, chalk),
      text(390, 90, 460, name, { size: 64, fill: pine, weight: '700', ...asks('Name', 'name') }),
      text(390, 168, 460, role, { ...small, fill: terracotta, ...asks('Role', 'role') }),
      text(390, 360, 600, companyPhone, follows('phone', companyPhone)),
      text(390, 410, 600, 'Ovnsgata 4', follows('address.line1', 'Ovnsgata 4')),
      text(390, 460, 600, 'Halden Ceramics, Oslo', small),
      text(390, 310, 600, phone, { ...small, ...asks('Phone', 'phone') }),
      {
        type: 'clip-frame',
        x: 860,
        y: 80,
        width: 130,
        height: 130,
        clipFrameConfig: { shape: 'circle', imageObjectFit: 'cover', placeholderFill: colors.sand },
        ...asks('Portrait', 'portrait', 'imageSrc'),
      },
    ],
  },
  {
    ...card,
    name: 'Back',
    background: { type: 'color', color: pine },
    elements: [text(75, 255, 900, 'Tableware for long evenings', { size: 58, fill: chalk, align: 'center' })],
  },
]

/** Who uses the template fills in who they are, and changes nothing else. */
const rules = {
  template_permission: { locked: true, design_download: 'allow', design_print: 'allow', design_share: 'deny' },
  element_permissions: Object.fromEntries(
    [3, 4, 8, 9].map((number) => [`businessCard-1-${number}`, { editContent: 'allow' }]),
  ),
}

const contentFor = (person: Person) => ({
  pages: storedPages('businessCard', pagesFor(person)),
  designMetadata: { ...rules, source_px_per_inch: 300, source_unit: 'mm' },
})

export const cardTemplate = contentFor({ name: 'Your name', role: 'Your role', phone: 'Your phone' })
const madeFromIt = contentFor({ name: 'Jonas Lind', role: 'Sales', phone: '+47 400 00 182' })
export const cardOfJonas = {
  ...madeFromIt,
  designMetadata: {
    ...madeFromIt.designMetadata,
    source_template_id: sampleId('Business card'),
    source_template_name: 'Business card',
  },
}
