import { parseCssColor } from '~/packages/core/brand/parseCssColor'
import type { PlaceholderKind } from './placeholderKind'

export const looksLikeUrl = (value: string): boolean =>
  /^(https?:\/\/|\/\/|www\.)[^\s"<>]+\.[^\s"<>]+$/i.test(value.trim())

const mediaFile = /\.(jpe?g|png|gif|webp|avif|svg|bmp|tiff?|mp4|webm|mov|m4v)$/i

/** Where a picture or film may be: an address, a picture written out, or the name of a file. */
export function looksLikeMediaUrl(value: string): boolean {
  const text = value.trim()
  return /^data:(image|video)\//i.test(text) || looksLikeUrl(text) || (mediaFile.test(text) && !/\s{2}|\n/.test(text))
}

/** Words such as "tan" or "navy" may be anything: only what is written as a colour counts. */
export const looksLikeColor = (value: string): boolean =>
  /^(#|(rgb|hsl)a?\()/i.test(value.trim()) && parseCssColor(value.trim()) !== undefined

const fits: Record<PlaceholderKind, (value: string) => boolean> = {
  image: looksLikeMediaUrl,
  video: looksLikeMediaUrl,
  logo: looksLikeMediaUrl,
  color: looksLikeColor,
  shape: looksLikeColor,
  qr: () => true,
  text: (value) => !looksLikeMediaUrl(value) && !looksLikeColor(value),
}

/** The columns of a table that suit a kind by what a row holds, and the others. */
export function rankMergeColumns(columns: string[], kind: PlaceholderKind, sample?: Record<string, string>) {
  if (!sample) return { recommended: [...columns], other: [] }
  const suits = (column: string) => fits[kind]?.(sample[column] ?? '') ?? false
  return { recommended: columns.filter(suits), other: columns.filter((column) => !suits(column)) }
}

/** Pages on which people find a picture, and whose address they copy in the place of that of the file. */
const pages: [host: string, path: RegExp][] = [
  ['wikipedia.org', /^\/wiki\//],
  ['instagram.com', /^\/p\//],
  ['facebook.com', /^\/photo/],
  ['twitter.com', /^\//],
  ['x.com', /^\//],
  ['pinterest.com', /^\/pin\//],
  ['google.com', /^\/(imgres|search)/],
]

/** Whether an address leads to such a page. Hosts are compared as a whole: "dropbox.com" merely ends like another one. */
export function isWebPageLink(text: string): boolean {
  const address = text.trim().toLowerCase()
  if (address.includes('/media/file:')) return true
  const url = URL.parse(/^[a-z]+:\/\//.test(address) ? address : `https://${address}`)
  if (!url) return false
  const isOf = (host: string) => url.hostname === host || url.hostname.endsWith(`.${host}`)
  return pages.some(([host, path]) => isOf(host) && path.test(url.pathname))
}
