import { zoneName } from '~/packages/core/calendar/zoneName'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { directionOf } from '~/packages/core/languages/directionOf'
import { fontImport } from '~/packages/core/documents/webFonts'
import { languageOfTag } from '~/packages/core/languages/formats'
import type { Letter } from '~/packages/core/languages/letterIn'
import { escapeValue } from './safeValue'

export type PaperSignature = {
  name: string | null
  title: string | null
  at: string
  signature_type: string | null
  signature_data: string | null
}

/** The hand in which a typed name is shown, on each device the same. */
export const typedHand = 'Caveat'

/** Who has signed, as it stands below the paper. What visitors sent is shown as a picture or as words, and as nothing else. */
export function signatureMarkup(signatures: PaperSignature[], { t, tag }: Pick<Letter, 't' | 'tag'>): string {
  if (signatures.length === 0) return ''
  const when = new Intl.DateTimeFormat(tag, { dateStyle: 'long', timeStyle: 'short' })
  // Both sides keep a copy, and may live by different clocks.
  const clock = zoneName(browserZone(), tag)
  const signed = signatures.map(({ name, title, at, signature_type, signature_data }) => {
    const data = signature_data ?? ''
    const isPicture = signature_type === 'draw' && /^data:image\/png;base64,[\w+/=]+$/.test(data)
    const ink = isPicture
      ? `<img src="${data}" alt="Signature" style="display:block;max-width:220px;height:64px;object-fit:contain;object-position:left bottom">`
      : `<span style="display:block;font:32px/64px ${typedHand},cursive">${escapeValue(signature_type === 'draw' ? '' : data)}</span>`
    const who = [name, title].filter(Boolean).join(', ')
    return `<div style="break-inside:avoid">${ink}<div style="border-top:1.5px solid #1a1a2e;padding-top:8px"><strong>${escapeValue(who)}</strong><br>${escapeValue(t('letters:signed.at', 'Signed {{time}}', { time: `${when.format(new Date(at))} (${clock})` }))}</div></div>`
  })
  // The empty line on which the customer would sign by hand comes first in our own documents.
  const signedBelow = `<style>${fontImport([typedHand])}.zorvex-doc .signatures > .sign:first-child { display: none }</style>`
  return `${signedBelow}<section dir="${directionOf(languageOfTag(tag))}" style="display:grid;grid-template-columns:repeat(auto-fit,minmax(220px,1fr));gap:32px;max-width:840px;box-sizing:border-box;margin:0 auto;padding:16px 6% 48px;color:#1a1a2e;font:13px/1.5 system-ui,sans-serif">${signed.join('')}</section>`
}
