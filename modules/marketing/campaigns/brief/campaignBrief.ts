import type { AskedMessage } from '~/packages/core/ai/completeMessages'
import { firstText, replyObject } from '~/packages/core/ai/replyObject'
import { isObject } from '~/packages/db/isObject'

export type BriefInput = {
  goal: string
  businessType?: string
  targetCustomer?: string
  offer?: string
  location?: string
  tone?: string
  channels?: string[]
  crmSegments?: string[]
  knowledgeContext?: string
}
export type BriefMail = { name: string; timing: string; subject: string; body: string }
export type CampaignBrief = {
  objective: string
  targetAudience: string
  offerAngle: string
  suggestedChannels: string[]
  linkedInPostIdeas: string[]
  emailSequence: BriefMail[]
  dmExamples: string[]
  followUpRules: string[]
  approvalChecklist: string[]
}

const guidance = `Write as somebody would who knows this trade: name real situations of the customer, and say one thing at a time. Invent no prices, dates, customers or results that you were not told. Emails are short, have one clear question and no phrases of advertising. Write in the language of the goal.`

const shape = `Return ONLY a single valid JSON object (no markdown fences) with these fields: "objective" (text), "targetAudience" (text), "offerAngle" (text), "suggestedChannels" (list of texts), "linkedInPostIdeas" (list of texts, each a whole post), "emailSequence" (list of {"name", "timing", "subject", "body"}), "dmExamples" (list of texts), "followUpRules" (list of texts), "approvalChecklist" (list of texts: what somebody has to check before anything leaves).`

/** Asks the AI for a brief, by what is known. */
export function buildBriefMessages(input: BriefInput): AskedMessage[] {
  const lines: [label: string, value: string | undefined][] = [
    ['Campaign goal (plain English)', input.goal],
    ['Business type', input.businessType],
    ['Target customer', input.targetCustomer],
    ['Offer', input.offer],
    ['Location / market', input.location],
    ['Tone of voice', input.tone],
    ['Preferred channels', input.channels?.join(', ')],
    ['CRM segments to target', input.crmSegments?.join(', ')],
    ['Knowledge base context', input.knowledgeContext?.trim().slice(0, 4000)],
  ]
  const known = lines.flatMap(([label, value]) => (value?.trim() ? `- ${label}: ${value}` : []))
  return [
    {
      role: 'system',
      content: `You are a senior B2B growth and SDR strategist. You turn a plain-English goal into a structured, ready-to-review outbound campaign brief for sales and marketing teams. Be specific, practical and on-message for the stated audience and tone. ${guidance}\n${shape}`,
    },
    {
      role: 'user',
      content: `Create a campaign brief from these inputs:\n${known.join('\n')}\n\nReturn the JSON object now.`,
    },
  ]
}

/** The texts of a list, also where the AI has made objects of them. */
const textsOf = (list: unknown, ...names: string[]): string[] =>
  (Array.isArray(list) ? list : []).flatMap((one: unknown) => {
    const found = typeof one === 'string' ? one.trim() : isObject(one) ? firstText(one, ...names) : ''
    return found || []
  })

const mailsOf = (list: unknown): BriefMail[] =>
  (Array.isArray(list) ? list : []).flatMap((one: unknown, at) => {
    const name = `Email ${at + 1}`
    if (typeof one === 'string') return one.trim() ? { name, timing: '', subject: '', body: one.trim() } : []
    if (!isObject(one)) return []
    const body = firstText(one, 'body', 'content', 'text', 'draft')
    const subject = firstText(one, 'subject', 'subjectLine', 'subject_line')
    if (!body && !subject) return []
    const timing = firstText(one, 'timing', 'time', 'day', 'when', 'delay')
    return { name: firstText(one, 'name', 'step', 'title') || name, timing, subject, body }
  })

/** Reads what the AI has made. */
export function parseCampaignBrief(reply: string): CampaignBrief {
  const found = replyObject(reply)
  return {
    objective: firstText(found, 'objective'),
    targetAudience: firstText(found, 'targetAudience'),
    offerAngle: firstText(found, 'offerAngle'),
    suggestedChannels: textsOf(found.suggestedChannels, 'channel', 'name'),
    linkedInPostIdeas: textsOf(found.linkedInPostIdeas, 'post', 'text', 'idea', 'content'),
    emailSequence: mailsOf(found.emailSequence),
    dmExamples: textsOf(found.dmExamples, 'message', 'text', 'content'),
    followUpRules: textsOf(found.followUpRules, 'rule', 'text', 'item'),
    approvalChecklist: textsOf(found.approvalChecklist, 'item', 'text', 'rule', 'label'),
  }
}

export const isEmptyBrief = (brief: CampaignBrief): boolean => Object.values(brief).every((part) => part.length === 0)

export const mailText = ({ subject, body }: BriefMail): string => [subject, body].filter(Boolean).join('\n\n')
