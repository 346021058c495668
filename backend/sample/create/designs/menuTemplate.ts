import { sampleId } from '~/backend/server/samples/sample'
import { colors, type DrawnPage, line, storedPages, text } from './drawing'

const { pine, terracotta, chalk } = colors

/** A design of the same name has the plain one. */
export const houseTemplateId = (name: string) => sampleId(`Template of the house ${name}`)

/** Each dish with its price, and what a translator made of it. */
const dishes = [
  ['Beetroot, goat’s cheese, hazelnut', '145', 'Rødbete, geitost, hasselnøtt'],
  ['Cod, brown butter, leek', '265', 'Torsk, brunet smør, purre'],
  ['Lamb shoulder, barley, kale', '285', 'Lammebog, bygg, grønnkål'],
  ['Cardamom bun, burnt cream', '115', 'Kardemommebolle, brent krem'],
] as const

/** One run of text for each style, with the same in Norwegian. */
const hours = [
  ['The kitchen is open ', 'Kjøkkenet er åpent '],
  ['every evening', 'hver kveld'],
  [' from six', ' fra seks'],
] as const

const page: DrawnPage = {
  name: 'Menu',
  width: 559,
  height: 794,
  background: { type: 'color', color: chalk },
  elements: [
    text(48, 48, 463, 'This evening', { size: 64, fill: pine, weight: '700' }),
    ...dishes.flatMap(([dish, price], index) => [
      text(48, 200 + index * 90, 380, dish, { size: 19, fill: pine }),
      text(431, 200 + index * 90, 80, price, { size: 19, fill: terracotta, align: 'right' }),
      line(48, 244 + index * 90, 463, terracotta),
    ]),
    text(48, 700, 463, hours.map(([words]) => words).join(''), {
      size: 17,
      fill: pine,
      richText: `<div>${hours[0][0]}<b>${hours[1][0]}</b>${hours[2][0]}</div>`,
    }),
  ],
}

export const menuTemplate = storedPages('havn-menu-template', [page])

const words = new Map<string, string>([
  ['This evening', 'I kveld'],
  ...dishes.map(([dish, , norsk]) => [dish, norsk] as const),
])

/** The texts of the menu as a translator sent them back. */
export const menuInNorwegian = {
  schemaVersion: 1,
  outputLocale: 'no',
  templateId: houseTemplateId('Havn menu card'),
  templateName: 'Havn menu card',
  nodes: menuTemplate
    .flatMap(({ elements }) => elements)
    .filter(({ type }) => type === 'text')
    .map(({ id, name, text: stored, richText }) => {
      const shown = typeof stored === 'string' ? stored : ''
      const runs = richText ? hours : ([[shown, words.get(shown) ?? shown]] as const)
      const segments = runs.map(([originalText, translation], index) => {
        return { segmentId: `${id}__seg_${index}`, index, originalText, translation }
      })
      return { elementId: id, elementName: name, contentPreview: shown, segments }
    }),
}
