import { KNOWLEDGE_CATEGORY_LABELS, type KnowledgeEntry, type VoiceProfile } from '~/modules/mail/services/voiceProfile'
import { fillNames, givenName } from '~/packages/core/mail/fillNames'
import { text, type Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'

export type ReplyIntent = 'meeting' | 'question' | 'request' | 'update' | 'introduction' | 'followup' | 'generic'

/** What is answered. */
export type AnsweredMail = { subject: string; body: string; senderName?: string; senderAddress?: string | null }

const intents: [ReplyIntent, RegExp][] = [
  ['meeting', /meeting|schedule|calendar|call|zoom|teams|sync/],
  ['question', /\?|question|wondering|could you|can you|how do|what is/],
  ['request', /please|request|need|urgent|asap|deadline/],
  ['update', /update|progress|status|report|fyi|heads up/],
  ['introduction', /introduce|meet|hello|nice to|pleasure/],
  ['followup', /follow.?up|checking in|circling back|any update|reminder/],
]

/** What a mail wants, by the first words that tell. */
export function classifyReplyIntent({ subject, body }: Pick<AnsweredMail, 'subject' | 'body'>): ReplyIntent {
  const said = `${subject} ${body}`.toLowerCase()
  return intents.find(([, words]) => words.test(said))?.[0] ?? 'generic'
}

type Tone = VoiceProfile['tone']

/** Short, and without a promise: nobody knows yet what the person will do. */
export const REPLY_TEMPLATES: Record<ReplyIntent, { professional: Text[] } & Partial<Record<Tone, Text[]>>> = {
  meeting: {
    professional: [
      text('writing:reply.meeting1', 'Thank you for suggesting a time to talk. Which days suit you best?'),
      text('writing:reply.meeting2', 'Thank you for your message. What would you like to go through when we talk?'),
    ],
    friendly: [text('writing:reply.meetingFriendly', 'Good idea, let’s talk. When would suit you?')],
    direct: [text('writing:reply.meetingDirect', 'Which times suit you?')],
  },
  question: {
    professional: [
      text(
        'writing:reply.question1',
        'Thank you for your question. Could you tell me a little more about what you need?',
      ),
    ],
    friendly: [text('writing:reply.questionFriendly', 'Good question. Could you tell me a bit more?')],
    direct: [text('writing:reply.questionDirect', 'Could you send me the details?')],
  },
  request: {
    professional: [text('writing:reply.request1', 'Thank you for your message. By when would you need this?')],
    friendly: [text('writing:reply.requestFriendly', 'Thanks for asking. When do you need it?')],
    direct: [text('writing:reply.requestDirect', 'By when do you need this?')],
  },
  update: {
    professional: [text('writing:reply.update1', 'Thank you for the update. It is good to know where things stand.')],
    friendly: [text('writing:reply.updateFriendly', 'Thanks for keeping me posted.')],
    direct: [text('writing:reply.updateDirect', 'Thanks, noted.')],
  },
  introduction: {
    professional: [text('writing:reply.introduction1', 'Thank you for getting in touch. It is good to hear from you.')],
    friendly: [text('writing:reply.introductionFriendly', 'How nice to hear from you.')],
  },
  followup: {
    professional: [text('writing:reply.followup1', 'Thank you for following up. Your message has not been forgotten.')],
    friendly: [text('writing:reply.followupFriendly', 'Thanks for the nudge. I have not forgotten you.')],
  },
  generic: {
    professional: [text('writing:reply.generic1', 'Thank you for your message.')],
    friendly: [text('writing:reply.genericFriendly', 'Thanks for your message.')],
  },
}

const say = ({ key, english }: Text, values?: Record<string, string>) => translations.t(key, english, values)
const anyOf = <Value>(values: Value[]): Value | undefined => values[Math.floor(Math.random() * values.length)]

function buildGreeting({ tone }: VoiceProfile, name: string): string {
  if (!name) return say(text('writing:reply.hello', 'Hello,'))
  return tone === 'professional'
    ? say(text('writing:reply.dear', 'Dear {{name}},'), { name })
    : say(text('writing:reply.hi', 'Hi {{name}},'), { name })
}

const buildSignOff = ({ tone }: VoiceProfile): string =>
  tone === 'professional'
    ? say(text('writing:reply.regards', 'Kind regards'))
    : say(text('writing:reply.best', 'Best wishes'))

const wordsIn = (said: string) => new Set(said.toLowerCase().match(/\p{L}{4,}/gu))

/** The entry that has most words in common with a mail, if any. */
function matchKnowledgeEntry({ subject, body }: AnsweredMail, entries: KnowledgeEntry[]): KnowledgeEntry | undefined {
  const said = wordsIn(`${subject} ${body}`)
  const scored = entries.map((entry) => {
    const label = KNOWLEDGE_CATEGORY_LABELS[entry.category]
    const own = wordsIn(`${label.english} ${say(label)} ${entry.content}`)
    return { entry, score: [...own].filter((word) => said.has(word)).length }
  })
  const best = scored.toSorted((one, other) => other.score - one.score)[0]
  return best && best.score > 0 ? best.entry : undefined
}

const longestFact = 150

/** A reply put together here, for when no AI writes one. */
export function templateReply(message: AnsweredMail, profile: VoiceProfile): string {
  const { tone, customPhrases, knowledgeBaseEnabled, knowledgeBase, role } = profile
  const templates = REPLY_TEMPLATES[classifyReplyIntent(message)]
  const line = anyOf(templates[tone] ?? templates.professional)
  const entry = knowledgeBaseEnabled ? matchKnowledgeEntry(message, knowledgeBase) : undefined
  const fact =
    entry &&
    say(text('writing:reply.basedOn', 'Based on our {{category}}: {{content}}'), {
      category: say(KNOWLEDGE_CATEGORY_LABELS[entry.category]),
      content: entry.content.length > longestFact ? `${entry.content.slice(0, longestFact)}...` : entry.content,
    })
  const name = profile.name || say(text('writing:reply.me', 'Me'))
  const theirName = givenName(message.senderName, message.senderAddress)
  const parts = [
    buildGreeting(profile, theirName),
    line && say(line),
    anyOf(customPhrases),
    fact,
    [`${buildSignOff(profile)},`, name, role].filter(Boolean).join('\n'),
  ]
  return fillNames(parts.filter(Boolean).join('\n\n'), {
    name: theirName,
    ownName: name,
  })
}
