import type { SignatureVariables } from './signatureVariables'
import { escapeMarkup } from '~/packages/core/escapeMarkup'

/** Where links and pictures of a mail may lead: the web, mail and telephones. Empty for all else. */
export function mailAddressOf(text: string): string {
  const address = text.trim()
  if (/^(https?|mailto|tel):/i.test(address)) return address
  if (/^[^\s@:/]+@[^\s@:/]+$/.test(address)) return `mailto:${address}`
  return /^[^\s:/][^\s:/.]*\.[^\s:]+$/.test(address) ? `https://${address}` : ''
}

/** With the beginning of the attribute where a placeholder is a whole address. */
const placeholders = /(\b(?:href|src)\s*=\s*(?:["']\s*)?)?\{\{\s*(\w+)\s*\}\}/gi
/** Stands where a value is missing, until the line is known to hold nothing else. */
const missing = '\u0000'
const tag = '</?(?!br|p\\b|div|img|/)[^<>]*>'
/** Up to the first value that is missing, then as far as there is nothing else. */
const nothing = `(?:${tag}|[\\s,·|-])*${missing}(?:${tag}|[\\s,·|${missing}-])*`
const emptyLine = new RegExp(`<br[^<>]*>${nothing}(?=<br|</p|</div|$)`, 'gi')
const emptyFirstLine = new RegExp(`(<(?:p|div)\\b[^<>]*>)${nothing}<br[^<>]*>`, 'gi')
const emptyParagraph = new RegExp(`<p\\b[^<>]*>${nothing}</p>`, 'gi')

/**
 * Writes a person's data into a signature, as in `{{full_name}}`. It is text there, whatever it holds. A line that only waits
 * for what is missing goes, and paragraphs stand as close as mail programs let them.
 */
export function fillSignature(html: string, variables: SignatureVariables): string {
  const values: Partial<Record<string, string>> = variables
  return html
    .replace(placeholders, (_, attribute: string | undefined, name: string) => {
      const value = values[name] ?? ''
      return attribute ? attribute + escapeMarkup(mailAddressOf(value)) : escapeMarkup(value) || missing
    })
    .replace(emptyLine, '')
    .replace(emptyFirstLine, '$1')
    .replace(emptyParagraph, '')
    .replaceAll(missing, '')
    .replace(/<p(?: style="([^"]*)")?>/gi, (_, style = '') => `<p style="margin:0;${style}">`)
}
