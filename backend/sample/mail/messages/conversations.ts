/*
 * Supplies the material of a sample mailbox as plain data: people, whole conversations, the markup
 * of a newsletter and phrases for filed mail. The short keys of `correspondents` tie it together,
 * since `by` in a message and the list in `filed` both name people by them. Messages carry a day
 * offset of zero or less in place of a date. The attachments are built while the module loads, so
 * `drawing` and `prices` have to stand before the array that uses them. `{n}` in the filed
 * subjects is plain text here and has to be replaced by whoever uses them.
 */
import { pdfOf } from '~/backend/sample/files/assets/manuals'

/** Someone outside of the company, or a colleague by their login. */
export const correspondents: Record<string, [name: string, email: string]> = {
  ingrid: ['Ingrid Solberg', 'ingrid@nordhem.example'],
  henrik: ['Henrik Dahl', 'henrik@nordhem.example'],
  brevik: ['Brevik Shipping', 'accounts@brevik.example'],
  nordhavn: ['Museum Nordhavn', 'shop@nordhavn.example'],
  havn: ['Restaurant Havn', 'kitchen@havn.example'],
  mares: ['Hotel Marés', 'purchasing@mares.example'],
  mori: ['Atelier Mori', 'studio@mori.example'],
  linnea: ['Café Linnea', 'hei@linnea.example'],
  lumen: ['Lumen Gallery', 'office@lumen.example'],
  clay: ['Rosendal Clay', 'orders@rosendal.example'],
  fair: ['Spring Fair Oslo', 'exhibitors@springfair.example'],
  aiko: ['Aiko Maeda', 'aiko@halden.example'],
  samir: ['Samir Haddad', 'samir@halden.example'],
  elin: ['Elin Berg', 'elin@halden.example'],
  jonas: ['Jonas Lind', 'jonas@halden.example'],
  freya: ['Freya Holm', 'freya@halden.example'],
}

/**
 * `by` is a key of `correspondents` or `maya`, who has no entry there, so a lookup of the sender
 * has to treat her separately. It is a plain string, and the compiler does not notice a misspelt
 * key. `day` counts from 0 backwards, so -9 is nine days before day 0, and `at` is a time of 24
 * hours with a leading zero, like 08:40. Two messages of one day are told apart by `at` alone: in
 * the menu card thread, 17:20 comes before 18:00 on day -4.
 */
type Said = { by: string; day: number; at: string; text: string }

/**
 * The state of a conversation is written by hand and not worked out from its messages. "Price list
 * and delivery plan" ends with a mail from Ingrid on day 0 and still is not unread, while "Cobalt
 * samples are out of the kiln" of the same morning is. Whoever adds a message at the end should
 * therefore look at the flags, too. A field that is left out is undefined, not false or empty, and
 * nothing here fills in a default.
 */
export type SampleConversation = {
  /**
   * Rename with care: the mail task in `together.ts` builds its link from the text "Mail Shelf
   * displays in oak 2", which contains a subject of this list followed by a number. Such a link is
   * a string, so the compiler does not report it when the two drift apart.
   */
  subject: string
  /** From the oldest to the newest; `maya` is the owner of the mailbox. */
  said: Said[]
  /**
   * Set on conversations that consist of one message from somebody else. In a thread where Maya
   * has answered, it would have to mean the messages after her answer, and there is no flag for a
   * single message.
   */
  isUnread?: boolean
  /**
   * Independent of the other flags: "Second kiln in June" is starred although it is neither unread
   * nor waiting for a reply.
   */
  isStarred?: boolean
  /**
   * Where this is set, the newest message comes from somebody else and puts a question to Maya,
   * such as the one about the lower board. Once an answer by `maya` is added at the end of `said`,
   * the flag no longer fits the thread.
   */
  wantsReply?: boolean
  /** As its sender has marked it. */
  isUrgent?: boolean
  /**
   * Names of labels as they are shown, not ids. "Wholesale" is also the label that the rule for
   * Nordhem in `together.ts` sets, so the spelling has to be the same in both places. The labels
   * here do not depend on that rule: the mail of Hotel Marés has "Wholesale" as well, and its
   * domain is another one.
   */
  labels?: string[]
  /**
   * Left out for ordinary mail, and `spam` for the one message that belongs there. The sender does
   * not decide it: that message has `elin` in `by`, just like the harmless "Invoices of last
   * month", which has no folder.
   */
  folder?: string
  /**
   * A number and not a date, so that it moves along with the sample like `day` does. The lunch has
   * 1 and the contract for the stand has 3. Leave it out for a conversation that is not snoozed,
   * as 0 would be a value of its own and not the same as undefined.
   */
  snoozedFor?: number
  /**
   * Files belong to the conversation as a whole, because a message has no field for them. The
   * texts have to agree with that: in the two threads with a drawing, it is the newest message
   * that says something is attached. `content` is text for the CSV files or bytes, and
   * `Uint8Array<ArrayBuffer>` rules out bytes that lie in a shared buffer.
   */
  files?: { name: string; type: string; content: string | Uint8Array<ArrayBuffer> }[]
}

/**
 * Builds an attachment from a single entry given to `pdfOf`. The title is used twice, as the
 * heading data of that entry and as the file name, so `drawing('Shelf, side view', 'Oak, three
 * boards of 32 cm')` becomes "Shelf, side view.pdf" with one line. It should therefore hold only
 * characters that a file name may have. Each further argument is a line of its own, and without
 * any the list of lines is empty.
 */
const drawing = (title: string, ...lines: string[]) => ({
  name: `${title}.pdf`,
  type: 'application/pdf',
  content: pdfOf([{ title, lines }]),
})

/**
 * The first row names the columns, and every row ends with a line break, the last one included.
 * Fields are not quoted, so a name with a comma would shift the price into a third column. The
 * amounts are whole euros, with the currency in the header and not in the cells.
 */
const prices = {
  name: 'Price list 2026.csv',
  type: 'text/csv',
  content: 'Item,Price EUR\nPlate 27 cm,28\nPlate 21 cm,22\nBowl 14 cm,19\nCup 20 cl,16\n',
}

/** What Maya finds when she opens her mail. */
export const conversations: SampleConversation[] = [
  {
    subject: 'Price list and delivery plan',
    labels: ['Wholesale'],
    wantsReply: true,
    files: [drawing('Store plans', '14 stores, from Bergen to Umea', 'Shelves of 120 cm at the entrance'), prices],
    said: [
      {
        by: 'ingrid',
        day: -9,
        at: '10:20',
        text: 'Hi Maya,\n\nThank you for the tour of the studio. The board would like to see prices for 11 stores before it decides.\n\nIngrid',
      },
      {
        by: 'maya',
        day: -9,
        at: '15:05',
        text: 'Hi Ingrid,\n\nYou will have them tomorrow. Which plates should be in every store?',
      },
      {
        by: 'ingrid',
        day: -8,
        at: '08:40',
        text: 'The large ones and the bowls. Cups only where there is room for a shelf.\n\nIngrid',
      },
      {
        by: 'maya',
        day: -7,
        at: '11:30',
        text: 'Here is a first list. Cobalt and sand are in stock, pine takes three weeks.',
      },
      {
        by: 'ingrid',
        day: -6,
        at: '09:15',
        text: 'That looks good. Can you deliver all stores in one week?\n\nIngrid',
      },
      {
        by: 'maya',
        day: -5,
        at: '14:10',
        text: 'In two weeks, the northern stores first. The kilns are full until then.',
      },
      { by: 'maya', day: -2, at: '16:45', text: 'Here is the plan for 11 stores, with prices as of March.' },
      {
        by: 'ingrid',
        day: 0,
        at: '09:12',
        text: 'Good morning Maya,\n\nThe board approved 14 stores instead of 11. Could you hold the March price for the extra three? If so, we can sign before Friday. The plans of the new stores are attached.\n\nIngrid',
      },
    ],
  },
  {
    subject: 'Cobalt samples are out of the kiln',
    isUnread: true,
    said: [
      {
        by: 'aiko',
        day: 0,
        at: '08:54',
        text: 'Four of six came out clean. I kept the other two for the review this afternoon, the glaze has run at the foot.\n\nAiko',
      },
    ],
  },
  {
    subject: 'Your reminder of last week',
    isUnread: true,
    said: [
      {
        by: 'brevik',
        day: 0,
        at: '08:20',
        text: 'The approval took longer than planned. We pay the invoice tomorrow.\n\nBrevik Shipping, accounts',
      },
    ],
  },
  {
    subject: 'Shelf displays in oak',
    wantsReply: true,
    files: [drawing('Shelf, side view', 'Oak, three boards of 32 cm')],
    said: [
      {
        by: 'henrik',
        day: -3,
        at: '13:00',
        text: 'We would build the displays in oak, like the tables in the stores.\n\nHenrik',
      },
      { by: 'maya', day: -2, at: '09:40', text: 'Oak suits the cobalt well. How deep are the boards?' },
      {
        by: 'henrik',
        day: -1,
        at: '15:30',
        text: 'Could the lower board be 4 cm deeper? Then the large bowls fit, too. The drawing is attached.\n\nHenrik',
      },
    ],
  },
  {
    subject: 'Gift sets for members',
    isUnread: true,
    isUrgent: true,
    wantsReply: true,
    said: [
      {
        by: 'nordhavn',
        day: -1,
        at: '11:05',
        text: 'We expect 60 members at the summer evening and would like to see one set before. Could you send one until Monday?\n\nMuseum Nordhavn, shop',
      },
    ],
  },
  {
    subject: 'Second kiln in June',
    isStarred: true,
    said: [
      { by: 'maya', day: -2, at: '10:00', text: 'When is the second kiln free for Nordhem?' },
      { by: 'samir', day: -1, at: '09:20', text: 'It is free from June 1. 2,400 plates take eleven firings.\n\nSamir' },
    ],
  },
  {
    subject: 'Menu card, last corrections',
    said: [
      { by: 'havn', day: -6, at: '12:00', text: 'The menu card is almost there. Corrections follow.' },
      { by: 'maya', day: -5, at: '09:30', text: 'Send them whenever you like, printing starts on Friday.' },
      { by: 'havn', day: -4, at: '17:20', text: 'The soup is called "Fjord" now.' },
      { by: 'maya', day: -4, at: '18:00', text: 'Done.' },
      {
        by: 'havn',
        day: -2,
        at: '19:10',
        text: 'Two prices have changed, and the Norwegian page needs the new opening hours.',
      },
    ],
  },
  {
    subject: 'Breakfast bowls, second order',
    labels: ['Wholesale'],
    said: [
      {
        by: 'mares',
        day: -2,
        at: '10:15',
        text: 'The first bowls are on the tables and everybody asks where they are from. We would take another 120, in sand and celadon.\n\nHotel Marés',
      },
    ],
  },
  {
    subject: 'Invoices of last month',
    files: [
      {
        name: 'Open invoices.csv',
        type: 'text/csv',
        content: 'Customer,Amount EUR,Due\nBrevik Shipping,2840,last week\nLumen Gallery,960,today\n',
      },
    ],
    said: [
      { by: 'elin', day: -3, at: '16:30', text: 'All posted. Two are past due, I sent a reminder to both.\n\nElin' },
    ],
  },
  {
    subject: 'Glaze samples',
    isUnread: true,
    said: [
      {
        by: 'mori',
        day: -3,
        at: '09:50',
        text: 'They have not arrived yet. Which day did they leave Oslo?\n\nAtelier Mori',
      },
    ],
  },
  {
    subject: 'Photos of the new shelf',
    isUnread: true,
    labels: ['Press'],
    said: [
      {
        by: 'freya',
        day: -3,
        at: '08:35',
        text: 'The light was good this morning. Twelve pictures are in Files, the third one is the cover.\n\nFreya',
      },
    ],
  },
  {
    subject: 'Your stand, and electricity for it',
    isUnread: true,
    said: [
      {
        by: 'fair',
        day: -4,
        at: '14:00',
        text: 'Stand 14 has one socket of 16 amperes. Tell us by Friday if the small kiln needs more.\n\nSpring Fair Oslo',
      },
    ],
  },
  {
    subject: 'White clay, new sacks',
    isUnread: true,
    said: [
      {
        by: 'clay',
        day: -4,
        at: '11:25',
        text: 'The white clay comes in sacks of 20 kg from now on. The price for a kilo stays.\n\nRosendal Clay',
      },
    ],
  },
  {
    subject: 'Plates for the anniversary',
    isUnread: true,
    said: [
      {
        by: 'linnea',
        day: -5,
        at: '09:05',
        text: 'We turn ten in autumn and would like a plate with our boat on it. Do you have time for a drawing?\n\nCafé Linnea',
      },
    ],
  },
  {
    subject: 'Opening in September',
    isUnread: true,
    said: [
      {
        by: 'lumen',
        day: -6,
        at: '17:45',
        text: 'The opening is on the first Thursday. We would show the tall bottles in the window.\n\nLumen Gallery',
      },
    ],
  },
  {
    subject: 'Lunch on Thursday?',
    snoozedFor: 1,
    said: [{ by: 'jonas', day: -1, at: '12:10', text: 'Nordhem comes at one. Shall we eat before?\n\nJonas' }],
  },
  {
    subject: 'Contract for the stand',
    snoozedFor: 3,
    said: [
      {
        by: 'fair',
        day: -3,
        at: '10:00',
        text: 'The signed contract reaches us by the end of the month.\n\nSpring Fair Oslo',
      },
    ],
  },
  {
    subject: 'Invoice overdue, act now',
    folder: 'spam',
    said: [
      {
        by: 'elin',
        day: -1,
        at: '03:12',
        text: 'Dear customer, your account will be closed. Pay 4,980 EUR today to the new account in the attachment.',
      },
    ],
  },
]

/** A newsletter as they come: a table, and pictures that tell the sender when it is read. */
export const newsletterHtml = (
  title: string,
  sender: string,
) => `<table width="100%" cellpadding="0" cellspacing="0" style="background:#f4f1ea"><tr><td align="center" style="padding:24px">
<table width="560" cellpadding="0" cellspacing="0" style="background:#fff;border-radius:8px"><tr><td><img src="https://pictures.${sender}.example/head.jpg?reader=7f31" width="560" height="180" alt="${title}"></td></tr>
<tr><td style="padding:24px;font-family:Georgia,serif;color:#333"><h1 style="font-size:24px;margin:0 0 12px">${title}</h1>
<p>Three studios, two kilns and one very blue glaze: this is what happened in the north this week.</p>
<p><a href="https://${sender}.example/read" style="color:#8a4b2a">Read the whole story</a></p></td></tr></table></td></tr></table>`

/** Filed conversations of the last two years are put together from these. */
export const filed = {
  subjects: [
    'Order {n}, plates and bowls',
    'Delivery on Tuesday',
    'Question about the cobalt glaze',
    'Chipped cups in order {n}',
    'New opening hours',
    'Visit of the studio',
    'Invoice {n}',
    'Cartons for the large plates',
    'Second choice for the shop',
    'Thank you',
  ],
  texts: [
    'The parcel has arrived and everything is whole. We put the bowls into the window today.',
    'Could you send the remaining twelve plates with the next delivery? The sand ones are almost gone.',
    'We are open from ten now. The entrance for deliveries is in the yard.',
    'Two cups had a crack at the handle. Pictures are in the form on your page.',
    'The glaze looks darker in the evening light, and our guests like it. We would stay with cobalt.',
    'Please send the invoice to our new address. The order number stays the same.',
  ],
  correspondents: ['ingrid', 'henrik', 'brevik', 'nordhavn', 'havn', 'mares', 'mori', 'linnea', 'lumen', 'clay'],
}
