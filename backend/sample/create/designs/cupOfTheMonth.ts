import { readFileSync } from 'node:fs'
import { sampleId } from '~/backend/server/samples/sample'
import { colors, rectangle, storedPages, text } from './drawing'

const name = 'photos/cup.jpg'

/** A text that follows "Heading 1" of the brand. */
const heading = (x: number, y: number, width: number, words: string) => {
  const look = { fontFamily: 'Funnel Display', fontWeight: '700', fontSize: 88, lineHeight: 1.04, fill: colors.pine }
  const follows = {
    brandKitId: sampleId('Kit Halden Ceramics'),
    brandTypographyKey: 'h1',
    brandTypographySnapshot: look,
  }
  return text(x, y, width, words, { size: 88, weight: '700', ...look, ...follows })
}

/** A photographed cup before an even backdrop, from which it can be cut out; beside it words in a typeface by its old name. */
export const cupOfTheMonth = storedPages('cup-of-the-month', [
  {
    name: 'Post',
    width: 1080,
    height: 1080,
    background: { type: 'color', color: colors.sand },
    elements: [
      {
        type: 'image',
        name: 'Cup',
        x: 390,
        y: 330,
        width: 640,
        height: 640,
        imageSrc: `/storage/v1/object/public/home-assets/${name}`,
      },
      heading(64, 72, 960, 'Cup of\nthe month'),
      text(64, 290, 300, 'Terracotta, thrown in one piece', {
        size: 30,
        fill: colors.terracotta,
        weight: '600',
        family: 'GolosText-SemiBold',
      }),
      rectangle(64, 640, 230, 84, colors.terracotta, { borderRadius: 12 }),
      rectangle(64, 748, 230, 84, colors.pine, { borderRadius: 12 }),
      text(64, 664, 230, 'Order', { size: 28, fill: colors.chalk, align: 'center' }),
      text(64, 772, 230, 'Visit us', { size: 28, fill: colors.chalk, align: 'center' }),
      heading(64, 900, 320, '480 kr'),
    ],
  },
])

export const cupFile = () => ({
  bucket: 'home-assets',
  name,
  type: 'image/jpeg',
  content: new Uint8Array(readFileSync('backend/sample/create/designs/pictures/cup.jpg')),
  by: sampleId('Maya Okafor'),
})
