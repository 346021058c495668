import type { Colors, SceneName } from './scenes'

/** A first page for a kind of business, in words that most of them could keep. */
export type Business = {
  slug: string
  name: string
  description: string
  headline: string
  intro: string
  button: string
  offers: [title: string, words: string][]
  invitation: string
  colors: Colors
  scene: SceneName
  /** Further pages that such a site begins with. */
  pages: string[]
  isBound?: boolean
}

export const businesses: Business[] = [
  {
    slug: 'real-estate',
    name: 'Real Estate',
    description: 'Homes for sale and to let, with the people who show them',
    headline: 'Find the door that is yours',
    intro: 'We know the streets, the schools and the light in the morning. Tell us how you want to live.',
    button: 'Book a viewing',
    offers: [
      ['Buying', 'We find homes before they are advertised, and read the papers with you.'],
      ['Selling', 'Honest prices, good pictures and one person who answers the phone.'],
      ['Letting', 'Reliable tenants, clear contracts and no surprises.'],
    ],
    invitation: 'What is your home worth? Ask us, it costs nothing.',
    colors: ['#2f4858', '#8fb8ad', '#e0a458', '#e9efe9', '#1d2f3a'],
    scene: 'houses',
    pages: ['about', 'services', 'contact'],
  },
  {
    slug: 'salon',
    name: 'Salon & Spa',
    description: 'Treatments, prices and a way to book a chair',
    headline: 'An hour that is only yours',
    intro: 'Good hands, quiet music and a cup of tea. Come as you are and leave a little lighter.',
    button: 'Book a time',
    offers: [
      ['Hair', 'Cut, colour and care, with time to talk about it first.'],
      ['Skin', 'Treatments that your skin thanks you for next week, too.'],
      ['Massage', 'For backs that sit and shoulders that carry.'],
    ],
    invitation: 'First time here? We keep half an hour more for you.',
    colors: ['#8a5a6b', '#d9b8b0', '#c98b5e', '#f6ece8', '#3d2a31'],
    scene: 'mirror',
    pages: ['services', 'about', 'contact'],
  },
  {
    slug: 'restaurant',
    name: 'Restaurant',
    description: 'The kitchen, the menu and a table for tonight',
    headline: 'Sit down, we are cooking',
    intro: 'A short menu that changes with what the market has, and a long table for those who stay.',
    button: 'Reserve a table',
    offers: [
      ['Lunch', 'Two dishes and soup, from eleven to three.'],
      ['Dinner', 'Four courses, or just one. The kitchen is open until ten.'],
      ['Parties', 'The back room holds thirty, and the cake is ours.'],
    ],
    invitation: 'Tonight still free? So are a few of our tables.',
    colors: ['#a4432b', '#6b7f4e', '#e2a03f', '#f8eddc', '#33211b'],
    scene: 'plate',
    pages: ['gallery', 'about', 'contact'],
  },
  {
    slug: 'consulting',
    name: 'Consulting',
    description: 'What you advise on, how you work and how to reach you',
    headline: 'Clear answers to hard questions',
    intro: 'We listen first, then count, then say what we would do in your place. In plain words.',
    button: 'Plan a first talk',
    offers: [
      ['Look', 'Two weeks with your people and your figures.'],
      ['Decide', 'Three ways to go on, with what each of them costs.'],
      ['Do', 'We stay until it runs without us.'],
    ],
    invitation: 'Half an hour on the phone often saves a month.',
    colors: ['#31558c', '#9fb3cf', '#e0a458', '#e8edf4', '#1b2a41'],
    scene: 'charts',
    pages: ['services', 'about', 'questions', 'contact'],
    isBound: true,
  },
  {
    slug: 'photography',
    name: 'Photography',
    description: 'Your best pictures first, then everything else',
    headline: 'Pictures that stay',
    intro: 'Weddings, families and people at work. I come early, and nobody notices me after ten minutes.',
    button: 'Ask for a date',
    offers: [
      ['Weddings', 'From the first button to the last dance.'],
      ['Portraits', 'Outside, at home or in the studio.'],
      ['Companies', 'Your team as your customers know them.'],
    ],
    invitation: 'Tell me what you are planning, and I tell you if I am free.',
    colors: ['#22252b', '#a8a29a', '#d9663d', '#efece6', '#22252b'],
    scene: 'frames',
    pages: ['gallery', 'about', 'contact'],
  },
  {
    slug: 'fitness',
    name: 'Fitness',
    description: 'Courses, trainers and a first try for free',
    headline: 'Stronger by spring',
    intro: 'Small groups, trainers who know your name, and a plan that fits between work and dinner.',
    button: 'Try a week for free',
    offers: [
      ['Groups', 'Eight people, forty-five minutes, three levels.'],
      ['One to one', 'A trainer and a goal, written down together.'],
      ['Open gym', 'Every day from six to eleven in the evening.'],
    ],
    invitation: 'Never lifted anything? That is the best time to begin.',
    colors: ['#1f6f5c', '#8cc5a9', '#f08a4b', '#e6f1ea', '#142e28'],
    scene: 'weights',
    pages: ['services', 'questions', 'contact'],
  },
  {
    slug: 'trades',
    name: 'Trades',
    description: 'What you build and mend, where, and how soon',
    headline: 'Done properly, the first time',
    intro: 'We come when we said, tell you the price before we begin, and leave the place clean.',
    button: 'Ask for a price',
    offers: [
      ['Repairs', 'Within two days, and at once if water is running.'],
      ['Rebuilding', 'Kitchens, bathrooms and everything behind the wall.'],
      ['Care', 'Once a year we look after what we have built.'],
    ],
    invitation: 'Send us a picture of it, and you get a price by tomorrow.',
    colors: ['#c2571a', '#5d7a8c', '#f2b84b', '#f5ebe0', '#2c2a29'],
    scene: 'tools',
    pages: ['services', 'gallery', 'contact'],
  },
  {
    slug: 'retail',
    name: 'Retail',
    description: 'A shop window, a shop and where to find you',
    headline: 'Things worth keeping',
    intro: 'Chosen by people who use them every day, and sent to you within two days.',
    button: 'See the shop',
    offers: [
      ['Made well', 'We know who made each piece, and how.'],
      ['Sent soon', 'Ordered before noon, it leaves on the same day.'],
      ['Taken back', 'Thirty days to change your mind.'],
    ],
    invitation: 'Would you rather touch it first? Come by, the kettle is on.',
    colors: ['#33483f', '#9fb8b2', '#b9563a', '#f4ead9', '#20302c'],
    scene: 'shelf',
    pages: ['shop', 'about', 'contact'],
  },
]
