/*
 * Builds a whole small website out of strings: pictures as SVG data addresses, then sections, then
 * pages between a shared header and footer, with one style sheet for them all. The result is
 * exported as the current site, as a spring copy with two phrases exchanged, and as the older
 * pages that carry their own styles. The pictures are exported too, for the mails and the
 * tableware shop. All of it is computed once while the module loads, so a helper held in a const
 * has to stand above the first call that reaches it.
 */
import { branding } from '~/backend/sample/core/workspaces/haldenPapers'
import { colors } from '~/backend/sample/create/designs/drawing'
import { type VesselKind, vessels } from '~/backend/sample/create/designs/vessels'

const { pine, terracotta, ember, ochre, cobalt, celadon, sand, chalk } = colors

/**
 * The ground is painted first, as a path around the full area, and the content lies on top.
 * Encoding is needed because colors such as #c6d3dc hold a number sign, which would cut the
 * address off there, and because the double quotes of the SVG would end the src attribute that it
 * is put into.
 */
const drawing = (width: number, height: number, ground: string, content: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"><path fill="${ground}" d="M0 0h${width}v${height}H0z"/>${content}</svg>`,
  )}`

/**
 * Draws one piece as an SVG group. The scale applies before the shift, so with x 240, y 130 and
 * scale 1.6 the point 100,100 of the shape lands at 400,290. SVG paints in the order of the
 * markup: handle, then body, then the shade, so the body covers the handle where they meet and the
 * shade darkens the body.
 */
function vessel(kind: VesselKind, color: string, x: number, y: number, scale: number): string {
  const shape = vessels[kind]
  // Some kinds have no handle, and the check with "in" lets the compiler accept shape.handle for
  // the others. The line width grows with the group: 11 becomes 17.6 at scale 1.6.
  const handle = 'handle' in shape ? `<path d="${shape.handle}" fill="none" stroke="${color}" stroke-width="11"/>` : ''
  return `<g transform="translate(${x} ${y}) scale(${scale})">${handle}<path d="${shape.body.path}" fill="${color}"/><path d="${shape.half}" fill="#1b1410" opacity=".16"/></g>`
}

/** Three pieces before a low sun. */
export const table = drawing(
  960,
  720,
  sand,
  `<circle cx="560" cy="330" r="260" fill="${ember}"/><path fill="${terracotta}" d="M0 620h960v100H0z"/>` +
    vessel('vase', pine, 60, 92, 2.4) +
    vessel('jar', chalk, 320, 250, 1.72) +
    vessel('bowl', cobalt, 590, 250, 1.72),
)

/** One piece alone, as on a shelf. */
export const piece = (kind: VesselKind, color: string, ground: string) =>
  drawing(800, 600, ground, vessel(kind, color, 240, 130, 1.6))

const picture = (source: string, words: string) => `<img class="page-picture" src="${source}" alt="${words}">`
/**
 * The name serves twice, as the heading and as the alternative text of the picture.
 */
const item = (source: string, name: string, words: string) =>
  `<div>${picture(source, name)}<h3>${name}</h3><p>${words}</p></div>`
/**
 * Without a style the && yields the empty string, so the tag gets no style attribute at all.
 */
const section = (content: string, style = '') =>
  `<section class="page-section"${style && ` style="${style}"`}>${content}</section>`
const columns = (...parts: string[]) => `<div class="page-columns">${parts.join('')}</div>`

/**
 * The links begin with a single slash because publishedDocuments looks for that form: /shop
 * becomes site:/shop in a published page, while a mailto link stays as it is. It also cuts between
 * the closing header tag and the opening footer tag to get the empty frame, so both tags have to
 * remain.
 */
const header = `<header class="page-bar"><a href="/"><img src="${branding.logo_url}" alt="Halden Ceramics" height="36"></a><nav class="page-links"><a href="/shop">Shop</a><a href="/workshops">Workshops</a><a href="/retailers">Retailers</a><a href="/contact">Contact</a></nav></header>`
const footer = `<footer class="page-section" style="background-color:${pine};color:${chalk}"><strong>Halden Ceramics AS</strong><div>Ovnsgata 4, 0556 Oslo</div><div>hello@halden.example</div></footer>`
/**
 * An empty slug marks the home page, whose published title is the site title alone. A page with a
 * slug gets its name in front, as in "Shop · Halden Ceramics, tableware from Oslo".
 */
const page = (id: string, name: string, slug: string, ...parts: string[]) => ({
  id,
  name,
  slug,
  html: [header, ...parts, footer].join('\n'),
})

/**
 * The order matters. The first page supplies the html of the whole site and the frame for the
 * shop, and the positions become the numbers of the published files. The headline and the button
 * text of the home page are searched for word by word by earlier, so a change here needs the same
 * change there.
 */
const pages = [
  page(
    'home',
    'Home',
    '',
    section(
      `<div class="page-halves"><div><h1>Plates for long evenings</h1><p>Thrown, glazed and fired in Oslo. Made to be used every day.</p><a class="page-button" href="/shop">See the autumn range</a></div>${picture(table, 'A vase, a jar and a bowl on a table')}</div>`,
      `background-color:${sand}`,
    ),
    section(
      `<h2>Three glazes, one table</h2>${columns(
        item(piece('bottle', cobalt, '#c6d3dc'), 'Cobalt', 'Deep blue, almost black.'),
        item(piece('bowl', celadon, '#dfe3da'), 'Celadon', 'A thin green over white clay.'),
        item(piece('mug', chalk, '#e9b9a6'), 'Satin white', 'Quiet, and kind to every kitchen.'),
      )}`,
    ),
    section(
      '<h2 style="color:inherit">Throw your own cup</h2><p>Every Thursday evening, in the studio.</p><a class="page-button" style="background-color:#f4ead9;color:#33483f" href="/workshops">Book a place</a>',
      `text-align:center;background-color:${pine};color:${chalk}`,
    ),
  ),
  page(
    'shop',
    'Shop',
    'shop',
    section(
      `<h1>On the shelf</h1>${columns(
        item(piece('mug', terracotta, sand), 'Stoneware mug', '€ 24'),
        item(piece('bowl', ochre, '#dfe3da'), 'Soup bowl, 18 cm', '€ 28'),
        item(piece('vase', pine, '#e9b9a6'), 'Tall vase', '€ 86'),
      )}`,
    ),
  ),
  page(
    'workshops',
    'Workshops',
    'workshops',
    section(
      '<h1>Three hours at the wheel</h1><p>Thursdays from 18 to 21. We fire what you make, and you fetch it two weeks later.</p><p>€ 65 with clay, glaze and something to drink.</p><a class="page-button" href="/contact">Ask for a place</a>',
    ),
  ),
  page(
    'retailers',
    'Retailers',
    'retailers',
    section(
      '<h1>Where you find us</h1><p>Nordhem Living, Hotel Marés and thirty shops between Tromsø and Copenhagen.</p><p>Your shop could be one of them: we deliver within two weeks.</p>',
    ),
  ),
  page(
    'contact',
    'Contact',
    'contact',
    section(
      '<h1>Come and see us</h1><p>Ovnsgata 4 in Oslo, Thursday to Saturday from 11 to 17.</p><p><a href="mailto:hello@halden.example">hello@halden.example</a></p>',
    ),
  ),
]

/**
 * The class names are those that the helpers above write into the markup. The narrow rules have to
 * stay last and in this order: at 400 pixels both blocks apply, and the later one wins, which
 * takes h1 from 68 to 48 and then to 40 pixels.
 */
const css = `*,*::before,*::after{box-sizing:border-box}
body{margin:0;font-family:'Golos Text',system-ui,sans-serif;font-size:17px;line-height:1.6;color:#20302c;background-color:#ffffff}
h1,h2,h3,h4,h5,h6{font-family:'Funnel Display',system-ui,sans-serif;font-weight:600;line-height:1.12;margin:0 0 16px 0;color:${pine}}
h1{font-size:68px}
h2{font-size:40px}
h3{font-size:22px;margin:16px 0 4px 0}
p{margin:0 0 16px 0}
.page-section{padding:72px 56px}
.page-bar{display:flex;flex-wrap:wrap;align-items:center;justify-content:space-between;row-gap:12px;column-gap:32px;padding:20px 56px;background-color:${sand}}
.page-links{display:flex;flex-wrap:wrap;row-gap:8px;column-gap:32px}
.page-links a{color:inherit;text-decoration-line:none}
.page-halves{display:grid;grid-template-columns:repeat(2,minmax(0,1fr));align-items:center;row-gap:32px;column-gap:56px}
.page-columns{display:grid;grid-template-columns:repeat(3,minmax(0,1fr));row-gap:32px;column-gap:32px}
.page-picture{display:block;width:100%;height:auto;border-radius:8px}
.page-button{display:inline-block;padding:12px 22px;border-radius:6px;background-color:${pine};color:#ffffff;text-decoration-line:none;font-weight:600}
@media (max-width:991px){.page-section{padding:56px 32px}.page-bar{padding:20px 32px}h1{font-size:48px}}
@media (max-width:479px){.page-section{padding:40px 20px}.page-bar{padding:16px 20px}.page-halves{grid-template-columns:repeat(1,minmax(0,1fr))}.page-columns{grid-template-columns:repeat(1,minmax(0,1fr));row-gap:24px}h1{font-size:40px}h2{font-size:30px}}`

/** The pages as browsers show them; the builder makes its own form of them once somebody opens it. */
export const haldenSite = {
  version: 1,
  html: pages[0]?.html,
  css,
  pages,
  gjsProject: {},
  assets: [],
  needsHydration: true,
  seo: {
    pageTitle: 'Halden Ceramics, tableware from Oslo',
    metaDescription: 'Plates, bowls and cups, thrown, glazed and fired in Oslo.',
  },
}

/**
 * Exchanges the first match of each phrase and returns text without a match unchanged, so of the
 * five pages just the home page differs in spring. The default covers haldenSite.html, which may
 * be undefined for the compiler because it is read with pages[0]?. Applied to that field and to
 * the pages alike, it keeps the two copies of the home page equal.
 */
const earlier = (html = '') =>
  html
    .replace('Plates for long evenings', 'Cups for the first warm days')
    .replace('See the autumn range', 'See what is new')

/** The same site as it was in spring. */
export const springSite = {
  ...haldenSite,
  html: earlier(haldenSite.html),
  pages: haldenSite.pages.map((one) => ({ ...one, html: earlier(one.html) })),
}

/** From the time when a site was rows of pages, and not a project yet. */
export const studioPages = [
  {
    title: 'Welcome',
    slug: '',
    grapesjs_html:
      '<div class="old-page"><h1>The studio in Halden Street</h1><p>Where it all began, with one wheel and a borrowed kiln.</p></div>',
  },
  {
    title: 'Our first pieces',
    slug: 'first-pieces',
    grapesjs_html:
      '<div class="old-page"><h1>Our first pieces</h1><p>Twelve cups. Four of them are still in use at Havn.</p></div>',
  },
  {
    title: 'How to find us',
    slug: 'how-to-find-us',
    grapesjs_html:
      '<div class="old-page"><h1>How to find us</h1><p>Tram 12 to the old harbour, then follow the smoke.</p></div>',
  },
].map((page) => ({
  ...page,
  grapesjs_css: `body{margin:0;font-family:Georgia,serif;font-size:18px;color:${pine};background-color:${chalk}}.old-page{max-width:720px;margin:0 auto 0 auto;padding:80px 24px 80px 24px}`,
}))
