import { readColor } from '~/packages/core/brand/readColor'
import type { Place } from './placeInMarkup'
import { fontFamiliesOf } from './webFonts'

const entities: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
  // A value with braces is not taken for a placeholder, however often its document is filled.
  '{': '&#123;',
  '}': '&#125;',
}

export const escapeMarkup = (text: string): string => text.replace(/[&<>"'{}]/g, (sign) => entities[sign]!)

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
  if (place.kind === 'text') return escapeMarkup(text)
  if (place.kind === 'script') return ''
  if (place.kind === 'tag') return text.replace(/[^\w-]/g, '')
  if (place.kind === 'style') return place.isAddress ? pictureAddress(text) : styleValue(text)
  const { name, isStart, isAddress } = place
  if (name.startsWith('on') || name === 'srcdoc') return ''
  if (name === 'style') return escapeMarkup(isAddress ? pictureAddress(text) : styleValue(text))
  if (isStart && pictureAttributes.has(name)) return escapeMarkup(pictureAddress(text))
  if (isStart && linkAttributes.has(name)) return escapeMarkup(linkAddress(text))
  return escapeMarkup(text)
}
