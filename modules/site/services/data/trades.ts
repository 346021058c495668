/**
 * Holds the English records for the trades, use cases and PDF tools of the website, with the types
 * that describe them. They are the source for localization: the functions in localize.ts take a
 * record, look up its texts by slug and field, and fall back to what is written here. List items
 * are matched by their position, so adding, removing or moving one calls for the same change in
 * the locale files. The tests compare slugs and list lengths with those files, but not the meaning
 * of an item.
 */
export type SiteIndustry = {
  /**
   * Part of each translation key, as in data.industries.shops.name. Renaming it here alone would
   * leave the record in English, because its texts would still stand under the old slug. It is
   * never translated itself.
   */
  slug: string
  name: string
  description: string
  /**
   * Translated item by item from challenges.0 onwards. Without a text for item 0 the whole list is
   * shown in English.
   */
  challenges: string[]
  /**
   * In the records below, each solution answers the challenge at the same position, so move or
   * remove them in pairs.
   */
  solutions: string[]
  /**
   * Optional, and absent from the records below. Localization leaves an absent list absent, so
   * whoever reads it must expect undefined.
   */
  stats?: string[]
  /** What people of the trade look at first, by the slugs of products. */
  products: string[]
}

/**
 * Translated by localizeUseCase under the family useCases, whose name must match the key in the
 * locale files.
 */
export type SiteUseCase = {
  slug: string
  name: string
  description: string
  /**
   * Missing where the short description is enough, as for answer-customers. No key is looked up
   * then, so a translation alone would not make it appear; the English text has to exist first.
   */
  longDescription?: string
  benefits: string[]
  /**
   * Optional like longDescription, but independent of it: launch-a-product has the long text
   * without this list, and answer-customers the other way round.
   */
  idealFor?: string[]
  /**
   * Slugs, not words to show, so localizeUseCase leaves them out of the lists it translates and
   * passes the same array on.
   */
  products: string[]
}

/**
 * All fields are required, so localizePdfTool finds an English fallback for each text. Everything
 * but the slug is translated.
 */
export type SitePdfTool = {
  slug: string
  name: string
  /**
   * Translated under a key of its own, not taken from the name: "Have a PDF signed" goes with
   * "Sign", and "Letters as PDF files" with "Fill".
   */
  verb: string
  description: string
  /**
   * Steps in the order in which they are done. Swapping two here without swapping them in the
   * locale files would show the translations in the old order, and the length check would still
   * pass.
   */
  howItWorks: string[]
  /**
   * Example situations as plain strings, not links to the use case records above, although the
   * family of those has the same name.
   */
  useCases: string[]
  seoTitle: string
  seoDescription: string
}

/**
 * Shops must stay first: the localization test takes the first record and registers its German
 * texts under the slug shops. Each record has three challenges and three solutions, so a locale
 * file needs the items 0 to 2 for both. A new record needs its slug in every locale file that has
 * this family, or the comparison of slugs fails.
 */
export const siteIndustries: SiteIndustry[] = [
  {
    slug: 'shops',
    name: 'Shops',
    description: 'Sell at the counter and online, from one shelf.',
    challenges: [
      'The web shop sells what is sold out',
      'Prices differ between counter and website',
      'Evenings go into books',
    ],
    solutions: ['One stock for every channel', 'One catalog with its prices', 'A closed till writes its entries'],
    products: ['pos', 'epos-pos', 'website-builder', 'accounting'],
  },
  {
    slug: 'restaurants',
    name: 'Restaurants and cafés',
    description: 'Tables, kitchen and guests’ phones work from one menu.',
    challenges: [
      'Orders get lost on the way to the kitchen',
      'Bookings are kept on paper',
      'Shifts are arranged by message',
    ],
    solutions: [
      'Orders reach the kitchen as they are taken',
      'Guests book online, staff see the tables',
      'People swap shifts themselves',
    ],
    products: ['pos', 'epos-pos', 'time-tracking', 'payroll'],
  },
  {
    slug: 'makers',
    name: 'Workshops and makers',
    description: 'Know what an order needs, what it costs, and when it leaves.',
    challenges: [
      'Nobody knows what is on the shelf',
      'Quotes are written from memory',
      'Customers ask where their order is',
    ],
    solutions: [
      'Stock follows orders and production',
      'Quotes take prices from the catalog',
      'Each order shows how far it is',
    ],
    products: ['erp', 'crm', 'invoicing', 'project-management'],
  },
  {
    slug: 'agencies',
    name: 'Agencies and studios',
    description: 'From the first idea to the last invoice, with the client beside you.',
    challenges: [
      'Feedback comes by email, chat and phone',
      'Hours are written down at the end of the month',
      'Files have five last versions',
    ],
    solutions: ['Clients comment beside what they mean', 'Timers run on the task', 'One file with its history'],
    products: ['design-software', 'project-management', 'time-tracking', 'invoicing'],
  },
  {
    slug: 'trades-and-construction',
    name: 'Trades and construction',
    description: 'The office and the site know the same.',
    challenges: [
      'Paper comes back from the site days later',
      'Training runs out unnoticed',
      'Extra work is never billed',
    ],
    solutions: [
      'Inspections work without reception',
      'Certificates say when they end',
      'Hours and material reach the invoice',
    ],
    products: ['field-safety', 'time-tracking', 'invoicing', 'project-management'],
  },
  {
    slug: 'advisers',
    name: 'Advisers and practices',
    description: 'Appointments, documents and invoices around each client.',
    challenges: [
      'Appointments take three messages',
      'Agreements wait for a signature',
      'Confidential files travel by email',
    ],
    solutions: [
      'Clients book a free time themselves',
      'They sign on their phone',
      'Links can have a password and an expiry date',
    ],
    products: ['crm', 'esignature', 'invoicing', 'digital-asset-management'],
  },
]

/**
 * The optional fields differ from record to record, and with them what a locale file has to hold:
 * from-offer-to-payment has two items in idealFor, answer-customers has one, and close-the-month
 * has neither that list nor a long description.
 */
export const siteUseCases: SiteUseCase[] = [
  {
    slug: 'from-offer-to-payment',
    name: 'From quote to payment',
    description: 'An order keeps its customer, prices and files all the way.',
    longDescription:
      'Send a proposal, have it signed, deliver, and send the invoice. The payment finds it at the bank.',
    benefits: ['Nothing is typed twice', 'Everybody sees how far an order is', 'Late payments come first in the list'],
    idealFor: ['Companies that sell to companies', 'Workshops with orders of their own'],
    products: ['crm', 'esignature', 'invoicing', 'accounting'],
  },
  {
    slug: 'hire-and-pay',
    name: 'Hire and pay people',
    description: 'From the job ad to the first pay slip.',
    longDescription:
      'Publish a job, choose, send the offer. Whoever signs the offer has a file in HR at once, and gets paid from there.',
    benefits: ['Candidates hear from you in time', 'New people find what they need', 'Pay follows hours and leave'],
    idealFor: ['Companies that grow', 'Shops with changing shifts'],
    products: ['recruitment-ats', 'hr', 'time-tracking', 'payroll'],
  },
  {
    slug: 'launch-a-product',
    name: 'Launch a product',
    description: 'Images, pages, email and stock ready on the same day.',
    longDescription: 'Design the images, put the product into the catalog, and write to the customers it is for.',
    benefits: ['One plan for everybody', 'The same images everywhere', 'See what the launch brought'],
    products: ['design-software', 'website-builder', 'email-marketing', 'social-scheduler'],
  },
  {
    slug: 'answer-customers',
    name: 'Answer customers together',
    description: 'Email, chat and calls in one place, and one answer.',
    benefits: ['No question is answered twice', 'Everybody sees what the customer has bought', 'Good answers are kept'],
    idealFor: ['Teams without a support department'],
    products: ['helpdesk', 'ai-voice-sms', 'knowledge-base', 'crm'],
  },
  {
    slug: 'close-the-month',
    name: 'Close the month',
    description: 'Invoices, bills, pay and tills are in the books before you begin.',
    benefits: ['Fewer entries by hand', 'Receipts are kept with their entry', 'Tax figures for any period'],
    products: ['accounting', 'payroll', 'budgeting', 'fixed-assets'],
  },
]

/**
 * Lists need not be equally long across tools, but each must match its translations: restyle-pdf
 * has three steps and two use cases, so a locale file with a third use case for it fails the test,
 * and the page would not show that item.
 */
export const sitePdfTools: SitePdfTool[] = [
  {
    slug: 'edit-pdf',
    name: 'Edit a PDF',
    verb: 'Edit',
    description: 'Change the text and images of a PDF, as if you had written it.',
    howItWorks: ['Open the PDF in Create', 'Click a text or image, and change it', 'Download it as a PDF'],
    useCases: ['A date that has moved', 'A price list of last year', 'A leaflet without its original'],
    seoTitle: 'Edit a PDF in the browser',
    seoDescription: 'Open a PDF with its text and images, change them, and save it again.',
  },
  {
    slug: 'restyle-pdf',
    name: 'Restyle a PDF',
    verb: 'Restyle',
    description: 'Give an old PDF the colors, fonts and logo of your brand.',
    howItWorks: ['Choose the PDF', 'See it in your look', 'Correct what you like, and download it'],
    useCases: ['Documents from before a new logo', 'Papers of a company that joined yours'],
    seoTitle: 'Give a PDF a new look',
    seoDescription: 'Put your brand on an old PDF, and keep what it says.',
  },
  {
    slug: 'sign-pdf',
    name: 'Have a PDF signed',
    verb: 'Sign',
    description: 'Send a PDF to be signed in the browser, in the order that you choose.',
    howItWorks: ['Choose the PDF, and put fields where people sign', 'Send it', 'Everybody gets the sealed copy'],
    useCases: ['Agreements with customers', 'Employment contracts', 'Permissions'],
    seoTitle: 'Have a PDF signed online',
    seoDescription: 'People sign on any phone, without an account, and everybody gets a sealed copy.',
  },
  {
    slug: 'letters-as-pdf',
    name: 'Letters as PDF files',
    verb: 'Fill',
    description: 'Write one letter, and get a PDF for each row of a table.',
    howItWorks: ['Write the letter, with fields for what differs', 'Choose the table', 'Download all letters at once'],
    useCases: ['Yearly letters to customers', 'Certificates', 'Invitations with a name'],
    seoTitle: 'Make many PDF letters from a table',
    seoDescription: 'One letter becomes a PDF for each person in your table.',
  },
]
