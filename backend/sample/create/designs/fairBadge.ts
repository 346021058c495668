import { colors, type DrawnPage, rectangle, storedPages, text } from './drawing'
import { vessel } from './vessels'

const { pine, terracotta, chalk, ochre } = colors
const small = { size: 22, fill: pine }

const badge: DrawnPage = {
  width: 600,
  height: 900,
  name: 'Badge',
  background: { type: 'color', color: chalk },
  elements: [
    rectangle(0, 0, 600, 300, pine, { name: 'Ground' }),
    vessel('jar', 180, 250, 180, ochre),
    text(50, 350, 500, 'Your name', {
      size: 60,
      fill: pine,
      weight: '700',
      name: 'Name',
      mergeTag: 'name',
      mergeField: 'text',
    }),
    text(50, 440, 500, 'Exhibitor', {
      ...small,
      size: 30,
      fill: terracotta,
      name: 'Role',
      mergeTag: 'role',
      mergeField: 'text',
    }),
    text(50, 560, 500, 'name@halden.example', { ...small, name: 'E-mail', mergeTag: 'email', mergeField: 'text' }),
    text(50, 610, 500, '2027-03-12', { ...small, name: 'Day', mergeTag: 'day', mergeField: 'text' }),
    text(50, 660, 500, '290 kr', { ...small, name: 'Deposit', mergeTag: 'deposit', mergeField: 'text' }),
    rectangle(50, 740, 500, 4, terracotta, { name: 'Line' }),
    text(50, 780, 500, 'Spring fair, hall 4', { ...small, name: 'Place' }),
    {
      type: 'clip-frame',
      name: 'Portrait',
      x: 340,
      y: 60,
      width: 180,
      height: 180,
      clipFrameConfig: { shape: 'circle', imageObjectFit: 'cover', placeholderFill: colors.sand },
      mergeTag: 'portrait',
      mergeField: 'imageSrc',
    },
  ],
}

const back: DrawnPage = {
  width: 600,
  height: 900,
  name: 'Back',
  background: { type: 'color', color: pine },
  elements: [
    vessel('jar', 210, 260, 180, ochre),
    text(50, 540, 500, 'Spring fair', { size: 48, fill: chalk, weight: '700', name: 'Fair' }),
    text(50, 620, 500, 'Hall 4, every day from ten to six', { size: 24, fill: chalk, name: 'Hours' }),
  ],
}

const written = { text_editContent: 'allow' }

/** Each line takes only what belongs there, and nobody hands the badge out without being asked. */
export const fairBadge = {
  pages: storedPages('fairBadge', [badge, back]),
  designMetadata: {
    template_permission: {
      locked: true,
      design_download: 'restricted',
      design_print: 'restricted',
      design_share: 'restricted',
    },
    element_permissions: {
      'fairBadge-1-3': { ...written, character_number: { max: 40 } },
      'fairBadge-1-4': { ...written, dictionary: { list: ['Exhibitor', 'Visitor', 'Press', 'Staff'] } },
      'fairBadge-1-5': { ...written, email: true },
      'fairBadge-1-6': { ...written, date: { daterange: { start: '2027-03-10', end: '2027-03-14' } } },
      'fairBadge-1-10': { image_editContent: 'allow', editContent: 'allow' },
      'fairBadge-1-7': { ...written, currencies: { currency: 'NOK', min: 100, max: 500 } },
    },
  },
}
