import { sample, sampleId } from '~/backend/server/samples/sample'
import { type Business, businesses } from './templates/businesses'
import { type Colors, scene, type SceneName, thumbnail } from './templates/scenes'

const owner = sampleId('Zorvex Templates')

const button = (words: string, href: string) =>
  `<a class="site-button" href="${href}" style="background-color:var(--brand-primary);color:var(--brand-primary-text,#ffffff)">${words}</a>`
const section = (content: string, style = '') =>
  `<section class="site-section"${style && ` style="${style}"`}>${content}</section>`
const picture = (name: SceneName, colors: Colors, mark = '') =>
  `<img class="site-picture"${mark} src="${scene(name, colors)}" alt="">`

/** The links are filled with the pages that a site has. */
const header =
  '<header class="site-bar"><a href="/" style="color:inherit;text-decoration-line:none;font-weight:600;font-size:20px">{{brand.name}}</a><nav class="site-links"></nav></header>'
const footer =
  '<footer class="site-section" style="background-color:var(--brand-dark);color:#ffffff"><strong>{{brand.name}}</strong><div>{{brand.address}}</div><div>{{brand.email}}</div></footer>'

function whole([main, second, accent, ground, ink]: Colors, ...parts: string[]): string {
  const colors = `<style>:root{--brand-primary:${main};--brand-secondary:${second};--brand-accent:${accent};--brand-ground:${ground};--brand-dark:${ink}}</style>`
  return [colors, header, ...parts, footer].join('\n')
}

const soft = 'background-color:var(--brand-ground)'
const strong = 'background-color:var(--brand-primary);color:var(--brand-primary-text,#ffffff);text-align:center'

function firstPage(business: Business): string {
  const { slug, headline, intro, button: words, offers, invitation, colors, scene: name, pages, isBound } = business
  // Only what has rules needs to be told apart.
  const mark = (key: string) => (isBound ? ` data-ph="${slug}-${key}"` : '')
  const offered = offers.map(([title, said]) => `<div><h3>${title}</h3><p>${said}</p></div>`).join('')
  return whole(
    colors,
    section(
      `<div class="site-halves"><div><h1${mark('headline')}>${headline}</h1><p>${intro}</p>${button(words, pages[0] === 'shop' ? '/shop' : '/contact')}</div>${picture(name, colors, mark('picture'))}</div>`,
      soft,
    ),
    section(`<div class="site-columns">${offered}</div>`),
    section(`<h2 style="color:inherit;margin:0">${invitation}</h2>`, strong),
  )
}

type Further = {
  slug: string
  name: string
  description: string
  title: string
  colors: Colors
  content: (colors: Colors) => string
}

const house: Colors = ['#33483f', '#9fb8b2', '#b9563a', '#eef1ee', '#20302c']
const further: Further[] = [
  {
    slug: 'about',
    name: 'About us',
    description: 'Who you are, and why you do it',
    title: 'The people behind it',
    colors: house,
    content: (colors) =>
      section(
        `<div class="site-halves">${picture('frames', colors)}<div><h1>The people behind it</h1><p>It began with two of us and a borrowed van. Today we’re a small team that still answers every message.</p><p>We do a few things, and we do them well.</p></div></div>`,
      ),
  },
  {
    slug: 'services',
    name: 'Services and prices',
    description: 'What you offer, line by line',
    title: 'What we do, and what it costs',
    colors: house,
    content: () =>
      section(
        `<div class="site-narrow"><h1>What we do, and what it costs</h1>${[
          'First talk',
          'Half a day',
          'A whole day',
          'Each month',
        ]
          .map(
            (name, at) =>
              `<div class="site-row"><span>${name}</span><span>${['Free of charge', '240', '420', '190'][at]}</span></div>`,
          )
          .join('')}</div>`,
      ),
  },
  {
    slug: 'shop',
    name: 'Shop',
    description: 'All products of your shop, with cart and payment',
    title: 'On the shelf',
    colors: house,
    content: (colors) =>
      section(
        `<h1>On the shelf</h1><div class="site-columns" data-products="all">${[
          'First product',
          'Second product',
          'Third product',
        ]
          .map((name) => `<div>${picture('shelf', colors)}<h3 style="margin:12px 0 4px 0">${name}</h3></div>`)
          .join('')}</div>`,
      ),
  },
  {
    slug: 'gallery',
    name: 'Gallery',
    description: 'Photos that speak for you',
    title: 'Have a look',
    colors: house,
    content: (colors) =>
      section(
        `<h1>Have a look</h1><div class="site-columns site-columns-2">${(['frames', 'plate', 'houses', 'shelf'] as const).map((name) => picture(name, colors)).join('')}</div>`,
      ),
  },
  {
    slug: 'questions',
    name: 'Questions and answers',
    description: 'What people ask before they decide',
    title: 'What people ask us',
    colors: house,
    content: () =>
      section(
        `<div class="site-narrow"><h1>What people ask us</h1><h3>How soon can you begin?</h3><p>Usually within a week. In a hurry? Call us.</p><h3>What if I change my mind?</h3><p>Tell us a day before, and you pay nothing.</p><h3>Do you come to us?</h3><p>Yes, within an hour’s drive.</p></div>`,
      ),
  },
  {
    slug: 'contact',
    name: 'Contact',
    description: 'Address, phone and email',
    title: 'Come and see us',
    colors: house,
    content: () =>
      section(
        '<div class="site-narrow"><h1>Come and see us</h1><p>{{brand.address}}</p><p><a href="mailto:{{brand.email}}">{{brand.email}}</a></p><p><a href="tel:{{brand.phone}}">{{brand.phone}}</a></p></div>',
        soft,
      ),
  },
]

const common = {
  workspace_id: owner,
  scope: 'master',
  status: 'published',
  project_type: 'website',
  is_public: true,
}

/** Here the picture belongs to the brand, and the headline has to fit on a phone. */
const rulesOf = (slug: string) => ({
  template_permission: {},
  elements: {
    [`${slug}-headline`]: { character_number: { max: 40 } },
    [`${slug}-picture`]: { editContent: 'deny', delete: 'deny', move: 'deny' },
  },
})

const pagesOf = ({ pages }: Business) =>
  pages.map((slug) => ({
    slug,
    title:
      { about: 'About us', services: 'Services', questions: 'Questions' }[slug] ??
      further.find((one) => one.slug === slug)?.name ??
      slug,
  }))

/** The catalogue of website templates: a first page for eight kinds of business, and six pages that any of them may add. */
export default sample({
  rows: () => ({
    design_templates: [
      ...businesses.map((business, sort_order) => ({
        ...common,
        id: sampleId(`Website template ${business.slug}`),
        slug: business.slug,
        name: business.name,
        title_en: business.name,
        description: business.description,
        category: 'landing',
        subcategory: business.slug,
        html_content: firstPage(business),
        pages: pagesOf(business),
        thumbnail_url: thumbnail(business.name, business.headline, business.colors, business.scene),
        colors_used: business.colors,
        sort_order: 700 + sort_order,
        permissions: business.isBound ? rulesOf(business.slug) : null,
      })),
      ...further.map(({ slug, name, description, title, colors, content }, sort_order) => ({
        ...common,
        id: sampleId(`Website template ${slug}`),
        slug,
        name,
        title_en: name,
        description,
        category: 'essential',
        subcategory: null,
        html_content: whole(colors, content(colors)),
        pages: null,
        thumbnail_url: thumbnail(name, title, colors, slug === 'shop' ? 'shelf' : 'frames'),
        colors_used: colors,
        sort_order: 720 + sort_order,
        permissions: null,
      })),
    ],
  }),
})
