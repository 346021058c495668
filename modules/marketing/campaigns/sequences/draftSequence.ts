import type { AskedMessage } from '~/packages/core/ai/completeMessages'
import { firstText, replyObject } from '~/packages/core/ai/replyObject'
import { isObject } from '~/packages/db/isObject'
import { minutesIn, type DelayUnit } from './sequences'

export type Wish = { prompt: string; audience?: string; tone?: string; numSteps?: number; brand?: { company?: string } }

const guidance = `Write as a helpful person of this company would: plain, specific and short. Each email has one thought of its own, and none repeats the one before. Invent no prices, dates, names or promises that you were not told. Avoid capital letters for emphasis, rows of exclamation marks and the phrases of advertising, so that spam filters let the emails pass. Write in the language of the goal.`

const shape = `{"name": "sequence name", "description": "1-sentence summary", "steps": [{"name": "step name", "delay": {"amount": 0, "unit": "minutes|hours|days|weeks"}, "subject": "subject line", "body": "email body (plain text, use blank lines between paragraphs)"}]}`

/** Asks the AI for a whole sequence. */
export function buildNurturePrompt({ prompt, audience, tone, numSteps, brand }: Wish): AskedMessage[] {
  const count = Math.min(12, Math.max(1, numSteps || 4))
  const system = `You are a senior lifecycle & email-marketing strategist. You design multi-step email nurture sequences that outperform generic tools. Each step is one email with a compelling subject and a concise, well-structured body (short paragraphs, one clear call to action). Use {{contact.first_name}} where a first-name greeting helps. ${guidance}
Return ONLY a single valid JSON object (no markdown fences) shaped exactly as:
${shape}
Provide exactly ${count} steps. Step 1 should have delay amount 0 (sends on enrollment). Later steps space out sensibly (e.g. 2 days, 4 days).`
  const user = [
    'Create an email nurture sequence.',
    `Goal: ${prompt.trim()}`,
    audience?.trim() && `Audience: ${audience.trim()}`,
    tone?.trim() && `Tone: ${tone.trim()}`,
    brand?.company && `The business is "${brand.company}".`,
  ].filter(Boolean)
  return [
    { role: 'system', content: system },
    { role: 'user', content: `${user.join('\n')}\n\nReturn the JSON object now.` },
  ]
}

const whole = (value: number) => Math.max(0, Math.floor(value))

function minutesOf({ delay, delay_minutes }: Record<string, unknown>): number {
  if (typeof delay === 'number') return whole(delay)
  if (isObject(delay)) {
    const unit = String(delay.unit).toLowerCase()
    const amount = typeof delay.amount === 'number' ? delay.amount : 0
    return whole(amount * minutesIn[unit in minutesIn ? (unit as DelayUnit) : 'days'])
  }
  return typeof delay_minutes === 'number' ? whole(delay_minutes) : 0
}

export type DraftedStep = { name: string; delayMinutes: number; subject: string; body: string }
export type DraftedSequence = { name: string; description: string; steps: DraftedStep[] }

/** Reads what the AI has made, and leaves out what is no mail. */
export function parseNurtureSequence(reply: string): DraftedSequence {
  const found = replyObject(reply)
  const steps = Array.isArray(found.steps) ? found.steps : []
  return {
    name: firstText(found, 'name') || 'AI email sequence',
    description: firstText(found, 'description'),
    steps: steps.flatMap((step: unknown, index) => {
      if (!isObject(step)) return []
      const subject = firstText(step, 'subject', 'subjectLine')
      const body = firstText(step, 'body', 'content', 'text')
      if (!subject && !body) return []
      const name = firstText(step, 'name') || `Email ${index + 1}`
      return { name, delayMinutes: index === 0 ? 0 : minutesOf(step), subject, body }
    }),
  }
}
