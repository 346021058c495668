import {
  CalendarHeart,
  HeartHandshake,
  type LucideIcon,
  PackageOpen,
  Rocket,
  Store,
  TicketPercent,
  UserPlus,
} from 'lucide-react'
import { type Text, text } from '~/packages/core/text'
import type { Tone } from '~/shared/ui/tones'

type JourneyStep = { id: string; label: Text }

/** What a business wants to reach, with the questions that lead to its templates. */
export type BusinessAction = {
  id: string
  label: Text
  /** What its templates have in common, in the words of whoever looks for them. */
  search: Text
  journey: JourneyStep[]
}

const channel = { id: 'channel', label: text('studio:journey.channel', 'On which channel will people see it?') }
const format = { id: 'format', label: text('studio:journey.format', 'Which format do you need?') }
const tone = { id: 'tone', label: text('studio:journey.tone', 'Which tone fits?') }
const sector = { id: 'sector', label: text('studio:journey.sector', 'Which sector are you in?') }
const asset = { id: 'asset', label: text('studio:journey.asset', 'Which asset comes first?') }

export const businessActions: BusinessAction[] = [
  {
    id: 'openShop',
    label: text('studio:businessActions.openShop.label', 'Open a shop'),
    search: text('studio:businessActions.openShop.search', 'Opening'),
    journey: [sector, asset, tone],
  },
  {
    id: 'launchProduct',
    label: text('studio:businessActions.launchProduct.label', 'Launch a product'),
    search: text('studio:businessActions.launchProduct.search', 'New product'),
    journey: [channel, format, tone],
  },
  {
    id: 'runSale',
    label: text('studio:businessActions.runSale.label', 'Run a sale'),
    search: text('studio:businessActions.runSale.search', 'Sale'),
    journey: [channel, format, tone],
  },
  {
    id: 'inviteToEvent',
    label: text('studio:businessActions.inviteToEvent.label', 'Invite to an event'),
    search: text('studio:businessActions.inviteToEvent.search', 'Event invitation'),
    journey: [channel, format, tone],
  },
  {
    id: 'thankCustomers',
    label: text('studio:businessActions.thankCustomers.label', 'Thank customers'),
    search: text('studio:businessActions.thankCustomers.search', 'Thank you'),
    journey: [format, tone],
  },
  {
    id: 'findPeople',
    label: text('studio:businessActions.findPeople.label', 'Find people'),
    search: text('studio:businessActions.findPeople.search', 'Job'),
    journey: [sector, channel, tone],
  },
]

const looks: Record<string, { icon: LucideIcon; tone: Tone } | undefined> = {
  openShop: { icon: Store, tone: 'orange' },
  launchProduct: { icon: Rocket, tone: 'blue' },
  runSale: { icon: TicketPercent, tone: 'red' },
  inviteToEvent: { icon: CalendarHeart, tone: 'purple' },
  thankCustomers: { icon: HeartHandshake, tone: 'pink' },
  findPeople: { icon: UserPlus, tone: 'teal' },
}
export const lookOf = (id: string) => looks[id] ?? { icon: PackageOpen, tone: 'neutral' }

const answer = (id: string, english: string) => text(`studio:answers.${id}`, english)
const rules: [words: string[], answers: Text[]][] = [
  [
    ['platform', 'channel'],
    [
      answer('instagram', 'Instagram'),
      answer('linkedin', 'LinkedIn'),
      answer('facebook', 'Facebook'),
      answer('tiktok', 'TikTok'),
      answer('twitter', 'Twitter/X'),
      answer('youtube', 'YouTube'),
    ],
  ],
  [
    ['goal', 'objective'],
    [
      answer('promotion', 'Promotion'),
      answer('awareness', 'Awareness'),
      answer('announcement', 'Announcement'),
      answer('event', 'Event'),
      answer('education', 'Education'),
      answer('engagement', 'Engagement'),
    ],
  ],
  [
    ['format', 'type', 'template'],
    [
      answer('post', 'Post'),
      answer('story', 'Story'),
      answer('banner', 'Banner'),
      answer('carousel', 'Carousel'),
      answer('video', 'Video'),
      answer('newsletter', 'Newsletter'),
    ],
  ],
  [
    ['tone', 'style'],
    [
      answer('professional', 'Professional'),
      answer('playful', 'Playful'),
      answer('bold', 'Bold'),
      answer('minimal', 'Minimal'),
      answer('elegant', 'Elegant'),
      answer('friendly', 'Friendly'),
    ],
  ],
  [
    ['industry', 'sector'],
    [
      answer('retail', 'Retail'),
      answer('tech', 'Tech'),
      answer('healthcare', 'Healthcare'),
      answer('food', 'Food & Beverage'),
      answer('education', 'Education'),
      answer('realEstate', 'Real Estate'),
    ],
  ],
  [
    ['asset', 'support'],
    [
      answer('story', 'Story'),
      answer('banner', 'Banner'),
      answer('emailHeader', 'Email Header'),
      answer('socialPost', 'Social Post'),
      answer('thumbnail', 'Thumbnail'),
      answer('flyer', 'Flyer'),
    ],
  ],
]
const usual = [
  answer('classic', 'Classic'),
  answer('modern', 'Modern'),
  answer('minimal', 'Minimal'),
  answer('bold', 'Bold'),
  answer('creative', 'Creative'),
]

/** Ready answers to a question, by the first rule whose words it holds. */
export function suggestJourneyOptions({ label }: Pick<JourneyStep, 'label'>): Text[] {
  const question = label.english.toLowerCase()
  return rules.find(([words]) => words.some((word) => question.includes(word)))?.[1] ?? usual
}
