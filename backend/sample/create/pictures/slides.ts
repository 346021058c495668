import { colors } from '~/backend/sample/create/designs/drawing'
import { portrait } from '~/backend/sample/files/assets/pictures'
import { halden, sampleId, type SampleFile } from '~/backend/server/samples/sample'

const { terracotta, ochre, cobalt, celadon, pine, sand, chalk } = colors

type Slide = { drawing: string; text: string; position?: string }

/** Posts whose pictures somebody has made, or begun to make. */
const slides: Record<string, Slide[]> = {
  'Five glazes on one mug': [
    { drawing: portrait('mug', cobalt), text: 'Five glazes, one mug. Which one is yours?', position: 'top-left' },
    { drawing: portrait('mug', celadon, '#ece6da', '#b8a98c'), text: 'Celadon: quiet in the morning' },
    { drawing: portrait('mug', terracotta), text: 'Terracotta: as warm as it looks' },
    { drawing: portrait('mug', ochre, chalk, pine), text: 'Ochre: for the second cup' },
    {
      drawing: portrait('mug', pine, sand, terracotta),
      text: 'Pine: from the forest behind the kiln',
      position: 'bottom-left',
    },
  ],
  'Three ways to hold a bowl': [
    { drawing: portrait('bowl', cobalt, sand, ochre), text: 'Three ways to hold a bowl' },
    { drawing: portrait('bowl', pine, '#ece6da', terracotta), text: '' },
  ],
  'What the first customer said': [
    {
      drawing: portrait('jar', terracotta, '#dfe3da', pine),
      text: '“It is the only jar I never put away.”',
      position: 'middle-center',
    },
  ],
}

const nameOf = (headline: string, index: number) =>
  `${halden}/${sampleId(`Pictures: ${headline}`)}/slide-${index + 1}.svg`

export const picturesOfPost = (headline: string) =>
  slides[headline] && {
    slides: slides[headline].map(({ text, position = 'bottom-center' }, index) => ({
      id: `slide-${index + 1}`,
      picture: nameOf(headline, index),
      text,
      position,
    })),
    hasTexts: true,
    quoteStyle: 'bold',
    logo: { choice: 'brand', words: '' },
  }

export const slideFiles = (): SampleFile[] =>
  Object.entries(slides).flatMap(([headline, drawn]) =>
    drawn.map(({ drawing }, index) => ({
      bucket: 'carousel-images',
      name: nameOf(headline, index),
      type: 'image/svg+xml',
      content: decodeURIComponent(drawing.slice(drawing.indexOf(',') + 1)),
      by: sampleId('Freya Holm'),
    })),
  )
