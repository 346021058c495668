/*
 * Puts together two mails from table rows with inline styles, since many mail programs ignore
 * style sheets and modern layout. Small helpers make the inner markup, row wraps it in a table of
 * its own, and mail joins the rows into the same kind of object for both. Placeholders in double
 * braces pass through untouched. The picture is imported as vessels because table is the name of
 * the shared attributes here.
 */
import { branding } from '~/backend/sample/core/workspaces/haldenPapers'
import { table as vessels } from './haldenSite'

const table = 'role="presentation" width="100%" cellpadding="0" cellspacing="0" border="0"'
/**
 * The font name stands in single quotes because this text ends up inside a style attribute with
 * double quotes.
 */
const letters = "font-family:'Golos Text',Arial,sans-serif;font-size:16px;line-height:1.6;color:#20302c"
/**
 * A given style replaces the default padding as a whole: with "padding:0" the picture reaches the
 * edges. The letters come after it, so they win if both set the same property.
 */
const row = (content: string, style = 'padding:16px 40px') =>
  `<table ${table}><tbody><tr><td style="${style};${letters}">${content}</td></tr></tbody></table>`
const title = (words: string) =>
  `<h1 style="margin:0;font-family:'Funnel Display',Arial,sans-serif;font-size:36px;line-height:1.15;color:#33483f">${words}</h1>`
const text = (words: string) => `<p style="margin:0">${words}</p>`
const button = (words: string, address: string) =>
  `<a href="${address}" style="display:inline-block;padding:12px 22px;border-radius:6px;background-color:#33483f;color:#ffffff;text-decoration:none;font-weight:600">${words}</a>`
/**
 * Display block removes the gap that browsers leave for text below an inline picture.
 */
const logo = row(
  `<img src="${branding.logo_url}" alt="Halden Ceramics" height="36" style="display:block;height:36px;width:auto">`,
  'padding:20px 40px',
)

/**
 * Rows appear in the order in which they are passed, with nothing between them.
 */
const mail = (subject: string, previewText: string, ...rows: string[]) => ({
  version: 1,
  subject,
  previewText,
  html: rows.join(''),
  css: 'body{margin:0;background-color:#ffffff}',
  plainText: '',
  gjsProject: {},
  assets: [],
})

export const fairMail = mail(
  'See you at the spring fair',
  'Booth 14, and a mug for everybody who brings this mail',
  logo,
  row(title('See you at the spring fair')),
  row(text('We are at booth 14 from Friday to Sunday. Bring this mail, and a mug from the first run is yours.')),
  row(button('Plan your visit', 'https://halden.example/fair')),
  row(text('Halden Ceramics AS, Oslo')),
  row('<a href="{{unsubscribe_url}}" style="color:#33483f;font-size:13px">Unsubscribe</a>'),
)

/** Somebody was in a hurry: no way to leave, a link that says nothing, and a picture without words. */
export const kilnMail = mail(
  'The kiln is open again',
  'Watch the first celadon plates on June 20',
  logo,
  row(`<img src="${vessels}" alt="" width="640" style="display:block;width:100%;height:auto">`, 'padding:0'),
  row(title('The kiln is open again'), 'padding:32px 40px 8px 40px'),
  row(
    text(
      'Hello {{contact.first_name}}, the big kiln is back after six weeks. On June 20 we fire the first plates in the new celadon, and you can watch. For the recipe <a href="https://halden.example/celadon" style="color:#31558c">click here</a>.',
    ),
  ),
  row(button('Book a place', 'https://halden.example/kiln')),
  row('<p style="margin:0;font-size:11px">Halden Ceramics AS, Oslo</p>', 'padding:32px 40px'),
)
