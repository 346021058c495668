/*
 * Builds a catalogue of eight newsletter templates with finished HTML, all under one owner id.
 * `templates` holds words, colours and form, `markupOf` turns an entry into four stacked tables,
 * and the export adds the catalogue's columns. Placeholders in double braces stay in the text as
 * they are, and the main colour is a CSS variable with the template's own as fallback, so a brand
 * can be filled in later. Ids come from the names, which therefore have to differ; `sort_order`
 * follows the list from 500 to 507.
 */
import { sample, sampleId } from '~/backend/server/samples/sample'
import { readableOn } from '~/packages/core/brand/brandTheme'

const owner = sampleId('Zorvex Templates')

/**
 * Of the forms, `middle` centres each row and `band` puts the heading on the main colour. `letter`
 * is what remains when neither applies: left-aligned, on the ground colour.
 */
type Template = {
  name: string
  category: string
  subject: string
  preview: string
  heading: string
  text: string
  button: string
  /** Main colour, second, third, ground, letters. */
  colors: [string, string, string, string, string]
  /** In the middle, with a coloured band, or plain like a letter. */
  form: 'middle' | 'band' | 'letter'
}

const templates: Template[] = [
  {
    name: 'Monthly news',
    category: 'News',
    subject: 'News from {{brand.name}}',
    preview: 'What we’ve been working on this month',
    heading: 'This month with us',
    text: 'Three short things we would tell you over a cup of coffee.',
    button: 'Read the whole story',
    colors: ['#33483f', '#b9563a', '#ecdcc6', '#ffffff', '#20302c'],
    form: 'band',
  },
  {
    name: 'New in the shop',
    category: 'Sale',
    subject: 'New at {{brand.name}}',
    preview: 'Be among the first to see it',
    heading: 'Fresh on the shelf',
    text: 'It took us a while, and it was worth it. Have a look before everybody else does.',
    button: 'See what is new',
    colors: ['#b9563a', '#33483f', '#f4ead9', '#ffffff', '#2b2320'],
    form: 'middle',
  },
  {
    name: 'Invitation',
    category: 'Events',
    subject: 'You are invited',
    preview: 'Tell us if you can come',
    heading: 'Come and see us',
    text: 'We open our doors for an evening, with something to drink and time to talk.',
    button: 'I’ll be there',
    colors: ['#31558c', '#c8913a', '#c6d3dc', '#ffffff', '#1d2433'],
    form: 'middle',
  },
  {
    name: 'Welcome',
    category: 'Greetings',
    subject: 'Welcome to {{brand.name}}',
    preview: 'Good to have you with us',
    heading: 'Good to have you here',
    text: 'From now on you’ll hear from us when there is something to tell, and never more often.',
    button: 'Get to know us',
    colors: ['#33483f', '#9fb8b2', '#dfe3da', '#ffffff', '#20302c'],
    form: 'letter',
  },
  {
    name: 'Thank you',
    category: 'Greetings',
    subject: 'Thank you for your order',
    preview: 'How to make the most of it',
    heading: 'Thank you',
    text: 'Your order is on its way. Here is how to keep it looking good for years.',
    button: 'Read the care tips',
    colors: ['#c8913a', '#33483f', '#f4ead9', '#ffffff', '#2b2320'],
    form: 'letter',
  },
  {
    name: 'Season sale',
    category: 'Sale',
    subject: 'Our season sale begins today',
    preview: 'For our readers, one day early',
    heading: 'One day early, for you',
    text: 'Everything from last season has a new price, as long as it lasts.',
    button: 'See the prices',
    colors: ['#8c3148', '#c8913a', '#f1dfe3', '#ffffff', '#2b1f23'],
    form: 'band',
  },
  {
    name: 'Course dates',
    category: 'Events',
    subject: 'New dates for our courses',
    preview: 'Small groups, so be quick',
    heading: 'Learn with us',
    text: 'We have added dates for beginners and for those who come back.',
    button: 'Choose a date',
    colors: ['#55624a', '#c8913a', '#dfe3da', '#ffffff', '#23291f'],
    form: 'band',
  },
  {
    name: 'Short note',
    category: 'News',
    subject: 'A short note from {{brand.name}}',
    preview: 'It takes half a minute',
    heading: 'Just one thing',
    text: 'Our opening hours have changed. From Monday on we’re here from ten to six.',
    button: 'See all hours',
    colors: ['#1d2433', '#31558c', '#e6e9ee', '#ffffff', '#1d2433'],
    form: 'letter',
  },
]

/**
 * Mail programs handle tables more reliably than newer layout, and `role="presentation"` tells
 * screen readers that this one holds no data.
 */
const table = 'role="presentation" width="100%" cellpadding="0" cellspacing="0" border="0"'
const letters = "font-family:'Golos Text',Arial,sans-serif;font-size:16px;line-height:1.6"

function markupOf({ heading, text, button, colors, form }: Template): string {
  // The second and third colour are skipped: they don't appear in the markup and only reach
  // `colors_used`.
  const [primary, , , ground, ink] = colors
  const main = `var(--brand-primary, ${primary})`
  // `readableOn` works from the template's main colour, so its result belongs to the fallback in
  // `main`, just as the two brand variables belong together. Use `onMain` only on top of `main`.
  const onMain = `var(--brand-primary-text, ${readableOn(primary)})`
  const align = form === 'middle' ? 'center' : 'left'
  // `letters` comes after the row's own style, so its 16px wins over a `font-size` passed in. That
  // is why the footer sets 13px again on its paragraphs; without that they would be as large as
  // the text.
  const row = (style: string, content: string) =>
    `<table ${table}><tbody><tr><td align="${align}" style="${style};${letters}">${content}</td></tr></tbody></table>`
  const isBand = form === 'band'
  // Takes `onMain` only on the band. In the other forms the ground colour lies behind the heading,
  // and `ink` is the colour for that.
  const title = `<h1 style="margin:0;font-family:'Funnel Display',Arial,sans-serif;font-size:36px;line-height:1.15;color:${isBand ? onMain : ink}">${heading}</h1>`
  // Logo, heading, text with button, footer. Without a band the heading row has no padding below,
  // as the next row brings its own 24px; the band has 48px above and below, so that its colour
  // shows around the heading.
  return [
    row(
      `padding:24px 32px;background-color:${ground};color:${ink}`,
      '<img src="{{brand.logo}}" alt="{{brand.name}}" height="36" style="display:inline-block;height:36px;width:auto">',
    ),
    row(
      isBand ? `padding:48px 32px;background-color:${main}` : `padding:24px 32px 0 32px;background-color:${ground}`,
      title,
    ),
    row(
      `padding:24px 32px;background-color:${ground};color:${ink}`,
      `<p style="margin:0 0 20px 0">${text}</p><a href="{{brand.website}}" style="display:inline-block;padding:12px 22px;border-radius:6px;background-color:${main};color:${onMain};text-decoration:none;font-weight:600">${button}</a>`,
    ),
    row(
      `padding:24px 32px;background-color:${ground};color:${ink};font-size:13px`,
      '<p style="margin:0;font-size:13px">{{brand.name}}, {{brand.address}}</p><p style="margin:0;font-size:13px"><a href="{{unsubscribe_url}}" style="color:inherit">Unsubscribe</a></p>',
    ),
  ].join('')
}

/** Newsletters of the catalogue, which take on the look of each workspace. */
export default sample({
  rows: () => ({
    design_templates: templates.map((template, sort_order) => ({
      id: sampleId(`Newsletter template ${template.name}`),
      workspace_id: owner,
      scope: 'master',
      status: 'published',
      project_type: 'newsletter',
      is_public: true,
      name: template.name,
      title_en: template.name,
      category: template.category,
      subject: template.subject,
      preview_text: template.preview,
      html_content: markupOf(template),
      colors_used: template.colors,
      sort_order: 500 + sort_order,
    })),
  }),
})
