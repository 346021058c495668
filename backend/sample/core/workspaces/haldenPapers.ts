import { colors } from '~/backend/sample/create/designs/drawing'

const { pine, terracotta, ochre, chalk } = colors

const picture = (width: number, content: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width * 4}" height="80" viewBox="0 0 ${width} 20">${content}</svg>`,
  )}`

const tile = (ground: string, letter: string, radius = 5) =>
  `<rect width="20" height="20" rx="${radius}" fill="${ground}"/><path fill="none" stroke="${letter}" stroke-width="2" d="M7 5.5v9m6-9v9M7 10h6"/>`

/** "Halden", drawn in lines. */
const word = (color: string) =>
  `<path fill="none" stroke="${color}" stroke-width="1.7" d="M27 4v11m7-11v11m-7-5.5h7m10.5-2.6v8.1m0-4a3.2 3.2 0 1 1-6.4 0a3.2 3.2 0 1 1 6.4 0M48 3v12m9.9-12v12m0-4a3.2 3.2 0 1 1-6.4 0a3.2 3.2 0 1 1 6.4 0m3.2 0h6.4a3.2 3.2 0 1 0-1.1 2.4M71 15V6.9m0 4.1a2.9 2.9 0 0 1 5.8 0v4"/>`

/** The letter of the logo on a ground of its own. */
export const sign = (ground: string) => picture(20, tile(ground, '#f4efe6', 0))

export const branding = {
  company_name: 'Halden Ceramics',
  logo_url: picture(79, tile(pine, '#f4efe6') + word(pine)),
  logo_dark_url: picture(79, tile(chalk, pine) + word(chalk)),
  favicon_url: sign(pine),
  primary_color: pine,
  secondary_color: ochre,
  accent_color: terracotta,
  heading_font: 'Funnel Display',
  font_family: 'Golos Text',
}

/** What stands on invoices and the like. */
export const company_details = {
  legal_name: 'Halden Ceramics AS',
  website: 'halden.example',
  email: 'hello@halden.example',
  registration_number: '918 273 645',
  vat_number: 'NO 918 273 645 MVA',
  address_line1: 'Ovnsgata 4',
  postal_code: '0556',
  city: 'Oslo',
  country: 'Norway',
}
