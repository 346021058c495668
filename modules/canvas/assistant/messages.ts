import { translations } from '~/packages/core/translations'
import { localText, readJson } from '~/packages/db/textStore'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { GradientFill } from './gradients'
import type { GenerationType } from './generationTypes'

export type ResultAction = { id: string; label: string; icon: string; action: 'add-to-canvas' | 'regenerate' }

export type AssistantMessage = {
  id: string
  role: 'user' | 'assistant'
  content: string
  timestamp: Date
  /** The answer is still to come. */
  isLoading?: boolean
  generationType?: GenerationType
  generatedGradient?: GradientFill
  generatedElements?: CanvasElement[]
  /** Addresses, with the keys under which the files are stored. */
  generatedImage?: string
  generatedVideo?: string
  storageKey?: string
  posterAddress?: string
  actions?: ResultAction[]
  /** What was asked, to ask it again. */
  request?: string
  hasFailed?: boolean
  /** There is no AI to answer: templates and photos stand in. */
  isWithoutProvider?: boolean
}

export const welcomeMessage = (): AssistantMessage => ({
  id: 'welcome',
  role: 'assistant',
  content: translations.t('editor:aiAssistant.welcome', 'What do you want to make?'),
  timestamp: new Date(),
})

export const resultActions = (): ResultAction[] => [
  {
    id: 'add',
    label: translations.t('editor:aiAssistant.addToCanvas', 'Add to Canvas'),
    icon: 'Plus',
    action: 'add-to-canvas',
  },
  {
    id: 'regen',
    label: translations.t('editor:aiAssistant.regenerate', 'Regenerate'),
    icon: 'RefreshCw',
    action: 'regenerate',
  },
]

/** An answer that the page was closed on will never come. */
const ended = (message: AssistantMessage): AssistantMessage =>
  message.isLoading
    ? {
        ...message,
        isLoading: false,
        hasFailed: true,
        content: translations.t('editor:aiAssistant.interrupted', 'The page was closed before the answer came.'),
      }
    : message

/** A chat as it was kept. What is damaged is left out, and no message waits for ever. */
export function restoreChatMessages(stored: string | null): AssistantMessage[] {
  const found = readJson<unknown>(stored)
  const kept = (Array.isArray(found) ? found : []).flatMap((entry: Partial<Record<string, unknown>> | null) => {
    const { id, role, content, timestamp } = entry ?? {}
    if (typeof id !== 'string' || typeof role !== 'string' || typeof content !== 'string') return []
    const time = new Date(typeof timestamp === 'string' ? timestamp : Date.now())
    const message = { ...entry, timestamp: Number.isNaN(time.getTime()) ? new Date() : time } as AssistantMessage
    return [ended(message)]
  })
  return kept[0]?.id === 'welcome' ? kept : [welcomeMessage(), ...kept]
}

const mostKept = 50
const keyOf = (userId: string, designId: string) => `zorvex:design-chat:${userId}:${designId}`
/** Pictures themselves would soon fill what a browser keeps. */
const withoutPictures = (_key: string, value: unknown): unknown =>
  typeof value === 'string' && /^(?:data|blob):/.test(value) ? undefined : value

export const readChat = (userId: string, designId: string): AssistantMessage[] =>
  restoreChatMessages(localText.get(keyOf(userId, designId)))

export function keepChat(userId: string, designId: string, messages: AssistantMessage[]): void {
  const written = messages.filter(({ id }) => id !== 'welcome').slice(-mostKept)
  localText.set(keyOf(userId, designId), JSON.stringify(written, withoutPictures))
}
