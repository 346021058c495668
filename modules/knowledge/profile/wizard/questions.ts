/*
 * Holds the questions that set up a company's profile, along with the ready options and the typed
 * answers to them. A question stores nothing itself: its isKnown test reads a partial profile and
 * says whether the answer is there already. Options and typed answers are both turned into partial
 * profiles, so that useWizard can merge either into what it has gathered. The ids tie these parts
 * together, and the order of the array decides what useWizard asks next.
 */
import {
  BedDouble,
  BriefcaseBusiness,
  Code,
  Factory,
  GraduationCap,
  Hammer,
  HardHat,
  HeartPulse,
  type LucideIcon,
  Palette,
  Store,
  Truck,
  Utensils,
} from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { BrainProfile } from '~/modules/knowledge/services/profile/brainFiles'

/**
 * The milestones need an entry for each id, so a new one does not compile without it. The options
 * and typed answers are partial records, and the list of questions is a plain array: there the
 * compiler does not notice a gap.
 */
export type QuestionId = 'industry' | 'place' | 'customers' | 'offer' | 'pricing' | 'voice' | 'rules'
type Facts = Partial<BrainProfile>

export type Question = {
  id: QuestionId
  label: Text
  /** What somebody has reached with its answer. */
  milestone: Text
  text?: Text
  /**
   * Gets a profile in which fields may be missing, so a test has to cope with undefined; those for
   * lists fall back to an empty list before they count.
   */
  isKnown: (facts: Facts) => boolean
}

const milestones: Record<QuestionId, Text> = {
  industry: text('profile:milestone.industry', 'Industry'),
  place: text('profile:milestone.place', 'Location'),
  customers: text('profile:milestone.customers', 'Customers'),
  offer: text('profile:milestone.offer', 'Offer'),
  pricing: text('profile:milestone.pricing', 'Pricing'),
  voice: text('profile:milestone.voice', 'Voice'),
  rules: text('profile:milestone.rules', 'Rules'),
}

/**
 * The id also forms the translation keys: 'offer' gives profile:question.offer for the label and
 * profile:question.offerText for the hint. Without a hint, text stays undefined and no such key is
 * made.
 */
const question = (id: QuestionId, label: string, isKnown: Question['isKnown'], more?: string): Question => ({
  id,
  milestone: milestones[id],
  label: text(`profile:question.${id}`, label),
  text: more ? text(`profile:question.${id}Text`, more) : undefined,
  isKnown,
})

/** In the order in which they are asked. What is known already is not asked the first time. */
export const questions: Question[] = [
  question('industry', 'What does your company do?', ({ industry }) => Boolean(industry)),
  question('place', 'Where is it based?', ({ country, primary_city }) => Boolean(country && primary_city)),
  question('customers', 'Who buys from you?', ({ customer_type }) => Boolean(customer_type)),
  question(
    'offer',
    'What do you offer?',
    ({ services_offered = [], products_offered = [] }) => services_offered.length + products_offered.length > 0,
    'Type a word and press Enter',
  ),
  question('pricing', 'How do you set your prices?', ({ pricing_model }) => Boolean(pricing_model)),
  question('voice', 'How do you speak to people?', ({ brand_voice }) => Boolean(brand_voice)),
  question(
    'rules',
    'Which rules hold for you?',
    ({ compliance_frameworks = [] }) => compliance_frameworks.length > 0,
    'Choose those that you have to keep, or go on without',
  ),
]

/**
 * The label is plain English, and words is the same wording under a translation key. What goes
 * into the profile is set, whose value may differ from both: 'Other companies' sets customer_type
 * to 'companies'.
 */
export type Choice = { label: string; words: Text; set: Facts; icon?: LucideIcon }

const choice = (key: string, english: string, set: Facts): Choice => ({
  label: english,
  words: text(`profile:choice.${key}`, english),
  set,
})

/**
 * In choicesOf the key goes into the translation key, as in profile:choice.industry.food, while
 * the English name becomes the stored industry. A new wording here therefore also changes the
 * value that later answers carry.
 */
export const industries: [key: string, name: string, icon: LucideIcon][] = [
  ['retail', 'Retail', Store],
  ['crafts', 'Crafts and making', Hammer],
  ['food', 'Food and drink', Utensils],
  ['hotels', 'Hotels and travel', BedDouble],
  ['services', 'Professional services', BriefcaseBusiness],
  ['software', 'Software', Code],
  ['health', 'Health and care', HeartPulse],
  ['education', 'Education', GraduationCap],
  ['building', 'Building and repairs', HardHat],
  ['design', 'Design and media', Palette],
  ['industry', 'Manufacturing', Factory],
  ['trade', 'Wholesale', Truck],
]

/** Options that one click answers. Words in brackets are the company's own facts. */
export const choicesOf: Partial<Record<QuestionId, Choice[]>> = {
  industry: industries.map(([key, english, icon]) => ({
    ...choice(`industry.${key}`, english, { industry: english }),
    icon,
  })),
  customers: [
    choice('customers.near', 'Private customers in [city]', { customer_type: 'private customers nearby' }),
    choice('customers.private', 'Private customers anywhere', { customer_type: 'private customers' }),
    choice('customers.companies', 'Other companies', { customer_type: 'companies' }),
    choice('customers.both', 'Both', { customer_type: 'companies and private customers' }),
  ],
  pricing: [
    choice('pricing.fixed', 'Fixed prices', { pricing_model: 'Fixed prices' }),
    choice('pricing.hour', 'By the hour or day', { pricing_model: 'By the hour or day' }),
    choice('pricing.offer', 'An offer each time', { pricing_model: 'An offer each time' }),
    choice('pricing.subscription', 'A subscription', { pricing_model: 'Subscription' }),
  ],
  voice: [
    choice('voice.warm', 'Warm and plain', { brand_voice: 'Warm and plain' }),
    choice('voice.factual', 'Precise and factual', { brand_voice: 'Precise and factual' }),
    choice('voice.playful', 'Playful', { brand_voice: 'Playful' }),
    choice('voice.elegant', 'Elegant and calm', { brand_voice: 'Elegant and calm' }),
  ],
}

/** What somebody types in place of an option. */
export const ownAnswer: Partial<Record<QuestionId, (words: string) => Facts>> = {
  // The words are taken as they come, neither trimmed nor checked. An empty string would leave the
  // question open, since its isKnown test asks for a truthy value.
  industry: (industry) => ({ industry }),
  customers: (customer_type) => ({ customer_type }),
  pricing: (pricing_model) => ({ pricing_model }),
  voice: (brand_voice) => ({ brand_voice }),
}
