/*
 * Holds the words, colors and picture for the first page of eight kinds of business. It is data
 * alone: nothing is computed here, and the type lets the compiler refuse an entry that lacks a
 * field, apart from isBound. What an entry says is split by where it stands on the page, from the
 * headline down to the invitation.
 */
import type { Colors, SceneName } from './scenes'

/** A first page for a kind of business, in words that most of them could keep. */
export type Business = {
  /**
   * Identifies the entry, so it has to be unique in the list. The tableware sample stores the same
   * text, retail, as the template of its website, so renaming a slug has to take stored values
   * into account.
   */
  slug: string
  /**
   * Plain text and not markup: "Salon & Spa" has a bare ampersand, which has to be escaped when it
   * goes into HTML.
   */
  name: string
  /**
   * Speaks to the owner who is choosing, as in "Your kitchen, your menu", while the headline and
   * the texts below it speak to the visitors of the finished site.
   */
  description: string
  headline: string
  intro: string
  /**
   * Just the words on the button. An entry says nothing about where it leads.
   */
  button: string
  /**
   * Pairs in a fixed order, the title first. The labels in the type are for reading and are not
   * checked, so two swapped strings would still compile. The entries below have three pairs each,
   * though the type would accept any number, even none.
   */
  offers: [title: string, words: string][]
  invitation: string
  /**
   * The colors have no names, so their position is what tells them apart. Keep the order when
   * changing one, and keep repeated values: in the photography entry the first and the last are
   * the same.
   */
  colors: Colors
  /**
   * A name that SceneName does not contain is refused by the compiler, so a new scene has to be
   * added to that type first. The eight entries use eight different scenes.
   */
  scene: SceneName
  /** Further pages that such a site begins with. */
  pages: string[]
  /**
   * Just the consulting entry sets it. In the others it is undefined and not false, so test
   * whether it is truthy instead of comparing it with false.
   */
  isBound?: boolean
}

/**
 * The page names are plain strings, so a misspelled one gets past the compiler. In use are about,
 * services, contact, gallery, questions and shop, and contact closes the list in each entry. The
 * texts use the curly apostrophe, as in "we’re", which needs no escape inside single quotes. A new
 * entry should fill the same parts: three offers, five colors and a slug of its own.
 */
export const businesses: Business[] = [
  {
    slug: 'real-estate',
    name: 'Real Estate',
    description: 'Homes for sale and for rent, with the people who show them',
    headline: 'Find the door that is yours',
    intro: 'We know the streets, the schools and the morning light. Tell us how you want to live.',
    button: 'Book a viewing',
    offers: [
      ['Buying', 'We find homes before they are advertised, and read the papers with you.'],
      ['Selling', 'Honest prices, good photos and one person who answers the phone.'],
      ['Renting out', 'Reliable tenants, clear contracts and no surprises.'],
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
      ['Hair', 'Cut, color and care, with time to talk first.'],
      ['Skin', 'Treatments your skin will still thank you for next week.'],
      ['Massage', 'For backs that sit all day and shoulders that carry too much.'],
    ],
    invitation: 'First time here? We keep an extra half hour for you.',
    colors: ['#8a5a6b', '#d9b8b0', '#c98b5e', '#f6ece8', '#3d2a31'],
    scene: 'mirror',
    pages: ['services', 'about', 'contact'],
  },
  {
    slug: 'restaurant',
    name: 'Restaurant',
    description: 'Your kitchen, your menu and a table for tonight',
    headline: 'Sit down, we’re cooking',
    intro: 'A short menu that follows the market, and a long table for those who stay.',
    button: 'Reserve a table',
    offers: [
      ['Lunch', 'Soup and two dishes, from eleven to three.'],
      ['Dinner', 'Four courses, or just one. The kitchen is open until ten.'],
      ['Parties', 'The back room holds thirty, and the cake is ours.'],
    ],
    invitation: 'Free tonight? So are a few of our tables.',
    colors: ['#a4432b', '#6b7f4e', '#e2a03f', '#f8eddc', '#33211b'],
    scene: 'plate',
    pages: ['gallery', 'about', 'contact'],
  },
  {
    slug: 'consulting',
    name: 'Consulting',
    description: 'What you advise on, how you work and how to reach you',
    headline: 'Clear answers to hard questions',
    intro: 'We listen, look at the figures and tell you what we would do in your place. In plain words.',
    button: 'Book a first talk',
    offers: [
      ['First we listen', 'Two weeks with your people and your figures.'],
      ['Then you decide', 'Between three ways forward, each with its price.'],
      ['We see it through', 'We stay until it runs without us.'],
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
    description: 'Your best photos first, then everything else',
    headline: 'Photos that stay with you',
    intro: 'Weddings, families and people at work. I come early, and after ten minutes nobody notices me.',
    button: 'Ask for a date',
    offers: [
      ['Weddings', 'From the first button to the last dance.'],
      ['Portraits', 'Outside, at home or in the studio.'],
      ['Companies', 'Your team as your customers know them.'],
    ],
    invitation: 'Tell me what you’re planning, and I’ll tell you if I’m free.',
    colors: ['#22252b', '#a8a29a', '#d9663d', '#efece6', '#22252b'],
    scene: 'frames',
    pages: ['gallery', 'about', 'contact'],
  },
  {
    slug: 'fitness',
    name: 'Fitness',
    description: 'Courses, trainers and a free first week',
    headline: 'Stronger by spring',
    intro: 'Small groups, trainers who know your name, and a plan that fits between work and dinner.',
    button: 'Try a week for free',
    offers: [
      ['Groups', 'Eight people, forty-five minutes, three levels.'],
      ['One to one', 'You, a trainer and a goal you set together.'],
      ['Open gym', 'Every day from six to eleven in the evening.'],
    ],
    invitation: 'Never lifted a weight? Then now is the best time to start.',
    colors: ['#1f6f5c', '#8cc5a9', '#f08a4b', '#e6f1ea', '#142e28'],
    scene: 'weights',
    pages: ['services', 'questions', 'contact'],
  },
  {
    slug: 'trades',
    name: 'Trades',
    description: 'What you build and repair, where, and how soon',
    headline: 'Done properly, the first time',
    intro: 'We come when we say, name the price before we start, and leave the place clean.',
    button: 'Ask for a price',
    offers: [
      ['Repairs', 'Within two days, and at once if water is running.'],
      ['Renovation', 'Kitchens, bathrooms and everything behind the wall.'],
      ['Maintenance', 'Once a year we look after what we built.'],
    ],
    invitation: 'Send us a photo, and you have a price by tomorrow.',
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
    button: 'Visit the shop',
    offers: [
      ['Made well', 'We know who made each piece, and how.'],
      ['Sent quickly', 'Order before noon, and it leaves the same day.'],
      ['Easy returns', 'You have thirty days to change your mind.'],
    ],
    invitation: 'Want to see it first? Come by, the kettle is on.',
    colors: ['#33483f', '#9fb8b2', '#b9563a', '#f4ead9', '#20302c'],
    scene: 'shelf',
    pages: ['shop', 'about', 'contact'],
  },
]
