/*
 * Holds the terms, the privacy statement and the note on cookies as data: lists of sections, with
 * an id, a title and blocks of text, lists or tables. Blocks come from say and list, or are
 * written out as objects where a table is needed. Where a sentence names the company, its law or
 * its contact, named gets two wordings, one with the values of siteSettings and one that reads
 * whole without them. The lists are built once, when the module is first imported, and nothing
 * here changes them later.
 */
import { siteSettings } from '~/modules/site/services/siteSettings'
import { type AgreementSection, list, named, say } from '~/modules/site/services/terms/terms'

/**
 * Taken out once on import, so a setting that changes afterwards does not reach the texts below.
 * The strings with these values are built before named is called, whichever wording it returns.
 * The values stand only inside calls of named; in a plain sentence they would have no second
 * wording to take their place.
 */
const { company, address, law, legalContact } = siteSettings

/**
 * The wordings given to named must fit what surrounds them. In the first section the text added
 * after it begins with a space, and in the last one each wording of the law is a whole sentence
 * with its period, because more text follows. Numbers are typed by hand, so a section put in
 * between means renumbering those after it, while the ids can stay. The items under 'What nobody
 * may do' continue that title, hence the lower case and the commas. The 30 days for changing one's
 * mind also stand in the privacy table, and both must agree.
 */
export const terms: AgreementSection[] = [
  {
    id: 'who',
    number: '1',
    title: 'Who agrees',
    blocks: [
      say(
        named(
          `These terms are between ${company}, ${address} ("we"), and you.`,
          'These terms are between whoever offers the service ("we") and you.',
        ) + ' Whoever makes a workspace for a company agrees for that company, and needs its permission for that.',
      ),
    ],
  },
  {
    id: 'account',
    number: '2',
    title: 'Your account',
    blocks: [
      list(
        'An account belongs to one person. Keep its password to yourself, and tell us if somebody else knows it.',
        'Who owns a workspace decides who works in it, and what they may do there.',
        'You can leave a workspace at any time. What you made there stays with the team.',
      ),
    ],
  },
  {
    id: 'use',
    number: '3',
    title: 'What nobody may do',
    blocks: [
      list(
        'break the law or the rights of others,',
        'write to people who have not asked for it,',
        'pretend to be another person or company,',
        'go around limits or protection, or make the service slow for others.',
      ),
      say('We may close a workspace that does so. Its people are told why, and nothing is deleted by that.'),
    ],
  },
  {
    id: 'work',
    number: '4',
    title: 'Your work is yours',
    blocks: [
      say(
        'All that you put in and make belongs to you or your company. We use it only to run the service for you. You can download it while your account is open.',
      ),
      say('What an AI writes or draws may be wrong. Read it before you rely on it.'),
    ],
  },
  {
    id: 'end',
    number: '5',
    title: 'When it ends',
    blocks: [
      say(
        'An owner can delete a workspace in its settings, at once or after 30 days in which they can change their mind. If we end the service, you hear of it early enough to take your data along.',
      ),
    ],
  },
  {
    id: 'liability',
    number: '6',
    title: 'Liability and law',
    blocks: [
      say(
        `We answer for intent and gross negligence, and wherever the law allows no limit. ${named(`The law of ${law} applies.`, 'The law of the country from which we offer the service applies.')} What protects you as a consumer where you live applies, too.`,
      ),
      say(named(`Questions go to ${legalContact}.`, 'Questions go to the contact form of this website.')),
    ],
  },
]

/**
 * A cell has no name, and only its position ties it to a heading, so a row needs as many cells as
 * there are headings, here two. The periods are plain text that comes from no constant: whoever
 * changes how long something is kept has to change its row by hand. In the first section both
 * wordings must work as the subject of 'runs the service'. The one with the company ends in a
 * comma, which closes the address. The id 'who' stands in the terms as well, so an id is unique
 * only within its own list.
 */
export const privacy: AgreementSection[] = [
  {
    id: 'who',
    number: '1',
    title: 'Who is responsible',
    blocks: [
      say(
        `${named(`${company}, ${address},`, 'Whoever offers the service')} runs the service and is responsible for your account. For what a company keeps in its workspace that company is responsible, and we handle it on its behalf.`,
      ),
    ],
  },
  {
    id: 'what',
    number: '2',
    title: 'What is stored, and for how long',
    blocks: [
      {
        kind: 'table',
        headings: ['What', 'How long'],
        rows: [
          ['Your name, address, photo and settings', 'Until your account is deleted'],
          [
            'Where you are signed in, and were',
            'Until your account is deleted. While you use it, what has ended goes after 90 days',
          ],
          ['The log of a workspace: who signed in and did what', 'Until the workspace is deleted'],
          ['What a company keeps: customers, emails, files, books, pay', 'Until the company deletes it'],
          ['Files and records in the trash', '30 days'],
          ['A workspace that its owner has deleted', '30 days, or not at all if they want it gone at once'],
          ['What was asked of an AI in the background', '30 days'],
          ['How much AI a workspace used', '400 days'],
        ],
      },
    ],
  },
  {
    id: 'others',
    number: '3',
    title: 'Who else gets what',
    blocks: [
      say(
        'Nobody buys your data, and no AI is trained with it. Other services get only what they need for their part:',
      ),
      {
        kind: 'table',
        headings: ['Service', 'What it gets'],
        rows: [
          ['The AI provider', 'Your question, and what it is about'],
          ['Mail servers of those you write to', 'What you send them'],
          ['Calls and SMS (Twilio)', 'Numbers, calls and SMS'],
          ['Voices (ElevenLabs)', 'The words that are read aloud'],
          ['Card payments (Stripe)', 'What is paid, by whom'],
          ['Video meetings (Cloudflare)', 'Sound and video while they last'],
          ['The note-taker, if you invite it', 'The meeting that it joins'],
          ['Stock photos (Pexels)', 'The words that you search for'],
          ['Printers of a shop', 'The order, and where it goes'],
          ['Messages on your phone (Apple, Google)', 'The message'],
          [
            'A service that counts use, where one is set up',
            'Your name, address and workspace, and the pages you open',
          ],
        ],
      },
      say(
        'Accounts that you connect yourself, such as Google, Microsoft, Slack, Dropbox, Notion, HubSpot or Xero, exchange what you agree to when you connect them. You can disconnect each one in the settings.',
      ),
    ],
  },
  {
    id: 'rights',
    number: '4',
    title: 'Your data, and how to have it deleted',
    blocks: [
      say(
        `Write ${named(`to ${legalContact}`, 'by the contact form of this website')} to get a copy of your data, to have it corrected, or to have your account deleted. We answer within a month. For what a company keeps about you, ask that company.`,
      ),
      say('If you are not content with our answer, you can turn to the data protection authority where you live.'),
    ],
  },
]

/**
 * The single section leaves out the number that the sections above carry, so code that reads an
 * AgreementSection has to do without one. Rows have three cells here, for three headings. The
 * region has two lifetimes in one cell because it is kept twice: a year in one place, and as a
 * copy until the browser is cleared. The last sentence follows from the first row: the session is
 * among what is deleted, and with it goes the sign-in.
 */
export const cookies: AgreementSection[] = [
  {
    id: 'needed',
    title: 'Only what the pages need',
    blocks: [
      say('There are no cookies for advertising, and none of other companies.'),
      {
        kind: 'table',
        headings: ['What is kept', 'Why', 'How long'],
        rows: [
          ['Your session', 'So that you stay signed in', 'Until you sign out'],
          ['A mark of the browser', 'To finish a sign-up that began in it', '7 days'],
          ['The region of your data', 'To ask the right server', 'A year; a copy until you clear the browser'],
          ['Language and theme', 'So that pages look as you chose', 'Until you clear the browser'],
          ['Drafts', 'So that nothing that you typed is lost', 'Until you sign out'],
        ],
      },
      say('You can delete all of it in your browser. You are signed out then.'),
    ],
  },
]
