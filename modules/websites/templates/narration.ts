import { text, type Text } from '~/packages/core/text'

const lines = new Map<string, Text[]>([
  [
    'home',
    [
      text('sites:websiteGenerating.narration.home.0', 'Looking for a first line that fits you…'),
      text('sites:websiteGenerating.narration.home.1', 'Choosing what visitors should see first…'),
      text('sites:websiteGenerating.narration.home.2', 'Setting the table for your guests…'),
    ],
  ],
  [
    'about',
    [
      text('sites:websiteGenerating.narration.about.0', 'Telling who you are…'),
      text('sites:websiteGenerating.narration.about.1', 'Putting your people first…'),
    ],
  ],
  [
    'services',
    [
      text('sites:websiteGenerating.narration.services.0', 'Writing down what you do…'),
      text('sites:websiteGenerating.narration.services.1', 'Putting your services in order…'),
    ],
  ],
  [
    'shop',
    [
      text('sites:websiteGenerating.narration.shop.0', 'Clearing the shelves for your products…'),
      text('sites:websiteGenerating.narration.shop.1', 'Polishing the shop window…'),
    ],
  ],
  [
    'gallery',
    [
      text('sites:websiteGenerating.narration.gallery.0', 'Hanging up the images…'),
      text('sites:websiteGenerating.narration.gallery.1', 'Leaving room for your best work…'),
    ],
  ],
  [
    'questions',
    [
      text('sites:websiteGenerating.narration.questions.0', 'Answering what people ask most…'),
      text('sites:websiteGenerating.narration.questions.1', 'Thinking like one of your customers…'),
    ],
  ],
  [
    'contact',
    [
      text('sites:websiteGenerating.narration.contact.0', 'Opening the door for your visitors…'),
      text('sites:websiteGenerating.narration.contact.1', 'Writing your address on the sign…'),
    ],
  ],
])

/** One of the lines that tell what is being done for a page. */
export function pickGenerationNarration(
  pageType: string,
  translate: (key: string, english: string, values?: Record<string, string>) => string,
  name = pageType,
): string {
  const own = lines.get(pageType)
  const line = own?.[Math.floor(Math.random() * own.length)]
  if (line) return translate(line.key, line.english)
  return Math.random() < 0.5
    ? translate('sites:websiteGenerating.narration.genericBuilding', 'Building your {{name}} page...', { name })
    : translate('sites:websiteGenerating.narration.genericAdding', 'Adding content to {{name}}...', { name })
}
