import { readColor } from '~/packages/core/brand/readColor'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { keepStops } from '~/packages/core/languages/keepLatin'
import type { Place } from './placeInMarkup'
import { fontFamiliesOf } from '~/packages/core/documents/webFonts'

/** A value with braces is not taken for a placeholder, however often its document is filled. */
export const escapeValue = (text: string): string =>
  escapeMarkup(text).replaceAll('{', '&#123;').replaceAll('}', '&#125;')

const rightToLeft = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/

/** Words as they stand in a paper. Hebrew and Arabic keep their own order beside others. */
export const textValue = (text: string): string =>
  rightToLeft.test(text) ? `<bdi>${escapeValue(keepStops(text))}</bdi>` : escapeValue(text)

/** An address from which a picture may come; empty for all others. */
export function pictureAddress(text: string): string {
  const address = text.trim()
  return /^(https?:\/\/|data:image\/|blob:|\/(?!\/))/i.test(address)
    ? address.replace(/[\s"'()<>\\]/g, (sign) => `%${sign.charCodeAt(0).toString(16).padStart(2, '0')}`)
    : ''
}

function linkAddress(text: string): string {
  const address = text.trim()
  if (/^(https?:|mailto:|tel:|#|\/(?!\/))/i.test(address)) return address
  if (/^[^\s@:]+@[^\s@:]+$/.test(address)) return `mailto:${address}`
  return /^[^\s:/]+\.[^\s:]+$/.test(address) ? `https://${address}` : ''
}

const styleValue = (text: string) =>
  readColor(text) ?? (/^[\d.]+(px|em|rem|%|pt|mm)?$/.test(text) || fontFamiliesOf(text) ? text : '')

const pictureAttributes = new Set(['src', 'srcset', 'poster', 'background'])
const linkAttributes = new Set(['href', 'xlink:href', 'action', 'formaction', 'cite'])

/** A value as it may stand in a place of the markup, without becoming markup, style or script itself. */
export function safeValue(text: string, place: Place): string {
  if (place.kind === 'text') return textValue(text)
  if (place.kind === 'script') return ''
  if (place.kind === 'tag') return text.replace(/[^\w-]/g, '')
  if (place.kind === 'style') return place.isAddress ? pictureAddress(text) : styleValue(text)
  const { name, isStart, isAddress } = place
  if (name.startsWith('on') || name === 'srcdoc') return ''
  if (name === 'style') return escapeValue(isAddress ? pictureAddress(text) : styleValue(text))
  if (isStart && pictureAttributes.has(name)) return escapeValue(pictureAddress(text))
  if (isStart && linkAttributes.has(name)) return escapeValue(linkAddress(text))
  return escapeValue(text)
}
