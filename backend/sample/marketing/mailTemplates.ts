/*
 * Turns a list of short texts into sample rows for mail templates. Each entry names its fields by
 * position, and `rows` takes it apart, adds greeting and signature, and wraps each paragraph in
 * HTML. The folder is looked up by the template's name and linked by an id made from the folder's
 * name.
 */
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/**
 * The first four places are fixed, and whatever follows the subject is a paragraph. Since the
 * first four are strings and a list of strings, a swapped name and category would pass the type
 * check.
 */
type Template = [name: string, category: string, tags: string[], subject: string, ...paragraphs: string[]]

const templates: Template[] = [
  [
    'Welcome',
    'welcome',
    ['retailers'],
    'Welcome to Halden, {{contact.first_name}}',
    'Thank you for your first order. It leaves the studio within two weeks.',
    'If anything arrives with a flaw, send a picture, and a new piece is on its way the same day.',
  ],
  [
    'Price list',
    'offer',
    ['retailers', 'prices'],
    'Our prices for this season',
    'Here is the price list that you asked for. Prices hold until the end of the season.',
  ],
  [
    'Test tiles are on their way',
    'follow_up',
    ['made to order'],
    'Three test tiles for you',
    'Your tiles left the studio today. Hold them next to your tables, in the light of the evening, too.',
  ],
  [
    'Invitation to the studio',
    'event',
    ['Oslo'],
    'Come and see the kilns',
    'On Thursdays the studio is open. The coffee is ready from nine.',
  ],
  [
    'New glazes',
    'news',
    ['glazes'],
    'New colours from the kiln',
    'There are new glazes, and all of them fit the bowls that you have.',
  ],
  [
    'Have not heard from you',
    'follow_up',
    [],
    'Is everything well, {{contact.first_name}}?',
    'It has been a while since your last order. Is there anything that we could do better?',
  ],
]

/**
 * The keys have to equal template names. A template that is missing here gets null as its folder,
 * which is why the type allows undefined.
 */
const folderOf: Record<string, string | undefined> = {
  'Invitation to the studio': 'Spring fair',
  'New glazes': 'Press',
}

export default sample({
  // The body is the greeting, the paragraphs and the signature, each in its own `<p>`: "Welcome"
  // has two paragraphs and so becomes four. Creation dates follow the list, from day -50 for the
  // first to day -45 for the sixth.
  rows: (start) => ({
    hub_email_templates: templates.map(([name, category, tags, subject_template, ...paragraphs], index) => ({
      id: sampleId(`Mail template ${name}`),
      workspace_id: halden,
      created_by: sampleId('Priya Raman'),
      name,
      category,
      tags,
      folder_id: folderOf[name] ? sampleId(`Folder ${folderOf[name]}`) : null,
      subject_template,
      body_template_html: ['Hello {{contact.first_name}},', ...paragraphs, 'Priya, Halden Ceramics']
        .map((text) => `<p>${text}</p>`)
        .join(''),
      created_at: start.at(-50 + index, '11:00'),
    })),
  }),
})
