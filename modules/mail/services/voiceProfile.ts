import { text, type Text } from '~/packages/core/text'

export const voiceTones = {
  professional: text('writing:voice.tone.professional', 'Professional'),
  friendly: text('writing:voice.tone.friendly', 'Friendly'),
  direct: text('writing:voice.tone.direct', 'Direct'),
} satisfies Record<string, Text>
export type VoiceTone = keyof typeof voiceTones

export const KNOWLEDGE_CATEGORY_LABELS = {
  prices: text('writing:voice.knowledge.prices', 'prices'),
  hours: text('writing:voice.knowledge.hours', 'opening hours'),
  delivery: text('writing:voice.knowledge.delivery', 'delivery times'),
  terms: text('writing:voice.knowledge.terms', 'terms'),
  general: text('writing:voice.knowledge.general', 'general information'),
} satisfies Record<string, Text>
export type KnowledgeCategory = keyof typeof KNOWLEDGE_CATEGORY_LABELS

export type KnowledgeEntry = { category: KnowledgeCategory; content: string }

/** How a person writes, and what their answers may rely on. */
export type VoiceProfile = {
  tone: VoiceTone
  /** Below the answer. */
  name: string
  role?: string
  customPhrases: string[]
  knowledgeBaseEnabled: boolean
  knowledgeBase: KnowledgeEntry[]
}

export const DEFAULT_VOICE_PROFILE: VoiceProfile = {
  tone: 'professional',
  name: '',
  customPhrases: [],
  knowledgeBaseEnabled: false,
  knowledgeBase: [],
}
