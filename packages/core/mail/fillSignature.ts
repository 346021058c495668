import type { SignatureVariables } from './signatureVariables'

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }

export const escapeHtml = (text: string): string => text.replace(/[&<>"']/g, (sign) => entities[sign]!)

/** Where links and pictures of a mail may lead: the web, mail and telephones. Empty for all else. */
export function mailAddressOf(text: string): string {
  const address = text.trim()
  if (/^(https?|mailto|tel):/i.test(address)) return address
  if (/^[^\s@:/]+@[^\s@:/]+$/.test(address)) return `mailto:${address}`
  return /^[^\s:/]+\.[^\s:]+$/.test(address) ? `https://${address}` : ''
}

const conditions = /\{\{\s*#if\s+(\w+)\s*\}\}([\s\S]*?)\{\{\s*\/if\s*\}\}/g
/** With the beginning of the attribute where a placeholder is a whole address. */
const placeholders = /(\b(?:href|src)\s*=\s*["']?\s*)?\{\{\s*(\w+)\s*\}\}/gi

/**
 * Writes a person's data into a signature: `{{full_name}}`, and `{{#if phone}}…{{/if}}` for what stands only with a value.
 * They are text there, whatever they hold.
 */
export function fillSignature(html: string, variables: SignatureVariables): string {
  const values: Partial<Record<string, string>> = variables
  return html
    .replace(conditions, (_, name: string, block: string) => (values[name] ? block : ''))
    .replace(placeholders, (_, attribute: string | undefined, name: string) => {
      const value = values[name] ?? ''
      return attribute ? attribute + escapeHtml(mailAddressOf(value)) : escapeHtml(value)
    })
}
