import { greeting as greetingFor } from '~/packages/core/documents/buildInvoiceEmailMessage'
import { translations, type Translate } from '~/packages/core/translations'

const placeholder = /\[\s*(your\s+name|sender'?s?\s+name|agent\s+name|your\s+full\s+name)\s*\]/gi
const greeting = /^(hi|hey|hello|dear|greetings|good\s+(morning|afternoon|evening))\b/i
const signOff =
  /^(((best|kind|warm)\s+)?(regards|wishes)|sincerely|cheers|thanks|thank you|best|talk soon|yours truly|respectfully)\s*,?$/i

/** In any language a few words before a comma: "Hei Kari,", "Mit freundlichen Grüßen,". */
const isBrief = (line: string) => /^[^,.!?]{2,40}[,!，]$/.test(line) && line.split(' ').length < 6

/** Gives a drafted answer its greeting and sign-off, with the real names. `t` says them in the language of the draft. */
export function normalizeReplyDraft(
  draft: string,
  customerName: string,
  agentName: string,
  t: Translate = translations.writeIn('en'),
): string {
  const named = draft.trim().replaceAll(placeholder, agentName)
  if (!named) return ''
  const hello = greetingFor(t, customerName)
  const lines = named.split('\n')
  const first = lines.findIndex((line) => line.trim())
  const opening = lines[first] ?? ''
  const isGreeted = greeting.test(opening.trim()) || isBrief(opening.trim())
  const isMeant = !customerName || opening.toLowerCase().includes(customerName.toLowerCase())
  const greeted = !isGreeted ? [hello, '', ...lines] : isMeant ? lines : lines.with(first, hello)
  const isSigned = lines.slice(-4).some((line) => signOff.test(line.trim()) || isBrief(line.trim()))
  const isNamed = !agentName || named.includes(agentName)
  return (isSigned || isNamed ? greeted : [...greeted, '', t('letters:regards', 'Best regards,'), agentName])
    .join('\n')
    .trim()
}
