/*
 * Holds the text of the agreement as data: numbered sections with optional subsections, exhibits,
 * and a closing line. The web page maps over this structure and the PDF drawing takes the same
 * type, so a new kind of block has to be drawable in both. Sentences that depend on the company
 * are put together once, when the module loads, from the site settings. say, list and named build
 * the pieces; callouts and tables are written out as objects. The version and date stand beside
 * the text and have to be kept in step with it by hand.
 */
import { siteSettings } from '~/modules/site/services/siteSettings'
import { type AgreementSection, list, named, say } from '~/modules/site/services/terms/terms'

/**
 * Sections and exhibits have the same shape, so one component draws both on the page and one
 * function in the PDF. They are separate lists because the PDF puts a heading of its own between
 * them. closing is a bare string without number or title: both outputs set it in a muted colour
 * after the last exhibit.
 */
export type AgreementDocument = { sections: AgreementSection[]; exhibits: AgreementSection[]; closing: string }

/**
 * Names the text that stands in this file now. When the text changes, this version moves into
 * AGREEMENT_VERSIONS and gets a successor here; the page uses version as the React key in that
 * list, so none may appear twice. It is written by hand, and nothing in this file derives it from
 * the text.
 */
export const agreementVersion = 'v2026.05.2'
/**
 * A finished piece of text, not a Date: the page prints it as it stands, in the same form for
 * every language, and only where the agreement is no draft. It equals supersededDate of the entry
 * below, so the earlier version ends on the day this one begins, and the two have to change
 * together.
 */
export const agreementDate = '19 May 2026'

/** The versions before. */
export const AGREEMENT_VERSIONS = [
  {
    version: 'v2026.05',
    effectiveDate: '1 May 2026',
    supersededDate: '19 May 2026',
    summary: 'The next version says in which time support answers, and what happens to data after the end.',
  },
]

/**
 * Read once while the module loads. The template strings below are therefore fixed from then on,
 * and a later change of the settings object doesn't reach them. JavaScript fills in both arguments
 * of named before the call, so with an undefined value the first sentence would contain the word
 * "undefined"; the second sentence does without any of these values. legalContact also decides on
 * the page whether the form for a signed version appears.
 */
const { company, address, law, legalContact } = siteSettings

/**
 * Ids are React keys on the page, so they must differ within a list. Numbers are plain text:
 * section 10 points to 9, section 4 to Exhibit B and Exhibit B to 11, and inserting a section
 * means correcting these by hand. Table rows need as many cells as headings, since the PDF divides
 * the width by the headings. As an example for Exhibit A, 97.2 % in a month is 2.3 below 99.5, so
 * two full percent and two tenths of the price; from five full percent on the half is reached.
 */
export const agreement: AgreementDocument = {
  sections: [
    {
      id: 'parties',
      number: '1',
      title: 'Who agrees, and on what',
      blocks: [
        say(
          named(
            `This agreement is between ${company}, ${address} ("we"), and the company named in an order form ("you").`,
            'This agreement is between whoever offers the service ("we") and the company named in an order form ("you").',
          ) + ' It holds for every order form that names it.',
        ),
        {
          kind: 'callout',
          label: 'In short',
          text: 'You use the service, your data stays yours, and both sides say in time what changes.',
        },
      ],
      subsections: [
        {
          id: 'words',
          number: '1.1',
          title: 'Words',
          blocks: [
            list(
              '"Service": the software that an order form names, with its support.',
              '"Users": the people whom you invite to your workspaces.',
              '"Your data": all that you and your users put into the service, and what it makes of that for you.',
              '"Order form": a document signed by both sides that names what you buy, for how long and at which price.',
            ),
          ],
        },
        {
          id: 'order',
          number: '1.2',
          title: 'Which document counts',
          blocks: [say('Where documents differ, the order form comes first, then the exhibits, then these sections.')],
        },
      ],
    },
    {
      id: 'service',
      number: '2',
      title: 'The service',
      blocks: [
        say(
          'We provide the service for the time of the order form, and you may use it for your own business and that of your affiliates.',
        ),
        say(
          'We may improve the service. If we take away something that you need, we tell you 90 days before, and you may end the order form for that day.',
        ),
      ],
    },
    {
      id: 'use',
      number: '3',
      title: 'How it may be used',
      blocks: [
        say('You choose your users and their rights, and answer for what they do. Nobody may:'),
        list(
          'use the service to break the law or the rights of others,',
          'go around its limits or its protection,',
          'sell access to it, unless the order form allows it,',
          'test its security without our written consent.',
        ),
      ],
    },
    {
      id: 'data',
      number: '4',
      title: 'Your data',
      blocks: [
        say(
          'Your data belongs to you. We use it only to provide the service, to support you, and where the law demands it.',
        ),
        say(
          'We train no AI models with it. Where you use AI functions, your request goes to the provider that is named in your settings.',
        ),
        say('You can download your data at any time. Exhibit B says how we handle personal data for you.'),
      ],
    },
    {
      id: 'secrets',
      number: '5',
      title: 'Confidentiality',
      blocks: [
        say(
          'What one side tells the other and is meant to stay secret is used only for this agreement, protected as one’s own secrets are, and shown only to people who need it and are bound in the same way.',
        ),
        say(
          'This does not hold for what is public, was known before, or was found out without it. If the law demands disclosure, the other side is told first where that is allowed. The duty ends five years after the agreement, and for trade secrets not before they are public.',
        ),
      ],
    },
    {
      id: 'security',
      number: '6',
      title: 'Security',
      blocks: [
        say(
          'We protect the service by measures that fit the risk: encrypted connections, separated workspaces, rights for each person, a log of changes, and tested copies of all data.',
        ),
        say(
          'If somebody gets hold of your data without right, we tell you without delay, and at the latest 48 hours after we know of it, with what we know and do.',
        ),
      ],
    },
    {
      id: 'price',
      number: '7',
      title: 'Prices and payment',
      blocks: [
        say(
          'The order form names prices and when they are due. Without a date, invoices are due after 30 days. Taxes are added as the law says.',
        ),
        say(
          'If a payment is more than 30 days late, we may suspend the service after a reminder with 14 days of notice. What you dispute in good faith is no reason for that.',
        ),
      ],
    },
    {
      id: 'rights',
      number: '8',
      title: 'Rights in the software',
      blocks: [
        say(
          'The software remains ours. If you send us ideas, we may use them without owing you anything. Neither side uses the name or logo of the other without consent.',
        ),
      ],
    },
    {
      id: 'promises',
      number: '9',
      title: 'What we promise',
      blocks: [
        say(
          'The service does in all essential parts what its documentation says. If it does not, we mend it. If we cannot within 30 days, you may end the order form and get back what you paid for the time after that.',
        ),
        say(
          'If somebody claims that the service breaks their rights, we defend you and pay what a court or a settlement grants them, as long as you tell us in time and leave the defence to us.',
        ),
      ],
    },
    {
      id: 'liability',
      number: '10',
      title: 'Liability',
      blocks: [
        say(
          'Neither side is liable for lost profit or indirect damage. All other liability in a year is limited to what you pay for that year.',
        ),
        say(
          'These limits do not hold for intent and gross negligence, for injury to people, for section 9 on the rights of others, and where the law allows no limit.',
        ),
      ],
    },
    {
      id: 'end',
      number: '11',
      title: 'Time and end',
      blocks: [
        say(
          'An order form runs for the time that it names, and goes on for the same time, at most a year, unless one side ends it 60 days before.',
        ),
        say(
          'Either side may end it at once if the other breaks an essential duty and does not mend that within 30 days after being told.',
        ),
        say(
          'After the end you can download your data for 30 days. We then delete it, and the copies within another 60 days.',
        ),
      ],
    },
    {
      id: 'general',
      number: '12',
      title: 'Everything else',
      blocks: [
        list(
          named(
            `The law of ${law} holds, and its courts decide.`,
            'The law of the country from which we offer the service holds, and its courts decide.',
          ),
          'Changes need the written consent of both sides. An electronic signature is enough.',
          'Nobody is liable for what they cannot control, as long as they tell the other side and limit the damage.',
          'Neither side hands the agreement on without consent, except to whoever takes over its whole business.',
          'If a part is void, the others stand.',
          named(
            `Notices go to the contact in the order form, and to us at ${legalContact}.`,
            'Notices go to the contacts in the order form.',
          ),
        ),
      ],
    },
  ],
  exhibits: [
    {
      id: 'exhibit-a',
      number: 'A',
      title: 'Availability and support',
      blocks: [
        say(
          'The service is available for 99.5 % of each month, without maintenance that we announce 3 days before. For each full percent below that you get back a tenth of the price of the month, and at most half of it.',
        ),
        {
          kind: 'table',
          headings: ['What happens', 'First answer', 'News', 'Times'],
          rows: [
            ['Nobody can work', '1 hour', 'Every 2 hours', 'Always'],
            ['An important part fails', '4 hours', 'Each day', 'Working days'],
            ['A part works badly', '1 working day', 'When it is mended', 'Working days'],
            ['A question', '2 working days', 'With the answer', 'Working days'],
          ],
        },
      ],
    },
    {
      id: 'exhibit-b',
      number: 'B',
      title: 'Personal data',
      blocks: [
        say(
          'You decide why and how personal data in the service is used. We handle it for you, as you say in the settings and in writing.',
        ),
        {
          kind: 'table',
          headings: ['Subject', 'What holds'],
          rows: [
            ['Whose data', 'Your users, customers, employees and others of whom you keep records'],
            ['Which data', 'What you put in, such as names, contacts, messages, contracts and pay'],
            ['How long', 'For the time of the agreement, and as section 11 says after it'],
            [
              'Others who help us',
              'Named in your settings; we tell you 30 days before that changes, and you may object',
            ],
            ['Other countries', 'Only with the protection that the law of your country asks for'],
          ],
        },
        say(
          'Everybody who can see the data is bound to secrecy. We help you to answer people who ask about their data, and show you once a year how we protect it.',
        ),
      ],
    },
  ],
  closing:
    'This copy can be matched with the text it was made from by its digest. The version that belongs to a signed order form is sent on request.',
}
