import type { AskMessage } from '~/packages/core/ai/askMessages'
import { translations } from '~/packages/core/translations'
import { getOmnarSession, onSessionChange } from '~/packages/db/sessionStore'
import { createObservable } from '~/shared/editor/observable'
import { showToast } from '~/shared/ui/showToast'
import { askKnowledge, stopAnswer } from './askKnowledge'
import { addSaved, nameOf, noMessages, plainWords, type ShownMessage } from './conversation'
import { saveMessages, sessionAddress, type SavedSession } from './sessions'

export type AskSnapshot = {
  messages: ShownMessage[]
  isLoading: boolean
  /** Why there is no answer to the last question. */
  problem?: unknown
}

/** One conversation. It goes on when another one is shown. */
type Conversation = AskSnapshot & {
  id: string
  searchSessionId: string | null
  /** What was written here, and what has gone from here, whatever a saved state from before says. */
  own: Set<string>
  removed: string[]
  control?: AbortController
  /** Asks once more what has failed. */
  again?: () => Promise<void>
}

const newConversation = (): Conversation => ({
  id: crypto.randomUUID(),
  searchSessionId: null,
  messages: noMessages,
  isLoading: false,
  own: new Set(),
  removed: [],
})

export const emptySnapshot: AskSnapshot = { messages: noMessages, isLoading: false }

/** The conversations of one person in one workspace. They outlive the screens that show them. */
export class AskAiSessionStore {
  private readonly workspaceId: string
  private conversation = newConversation()
  private readonly running = new Map<string, Conversation>()
  private readonly shown = createObservable<AskSnapshot>(emptySnapshot)
  private viewerCount = 0
  private open: (address: string) => void = () => {}

  constructor(workspaceId: string) {
    this.workspaceId = workspaceId
  }

  readonly subscribe = this.shown.subscribe
  readonly getSnapshot = this.shown.get
  readonly addViewer = (): void => {
    this.viewerCount++
  }
  readonly removeViewer = (): void => {
    this.viewerCount--
  }
  /** How to open a page within the application. */
  readonly openBy = (open: (address: string) => void) => {
    this.open = open
  }
  get sessionId(): string {
    return this.conversation.id
  }
  readonly getSearchSessionId = () => this.conversation.searchSessionId
  readonly getPersistedSessionId = this.getSearchSessionId

  private change(conversation: Conversation, part: Partial<Conversation>) {
    Object.assign(conversation, part)
    if (conversation !== this.conversation) return
    const { messages, isLoading, problem } = conversation
    this.shown.set({ messages, isLoading, problem })
  }

  private show(conversation: Conversation) {
    this.conversation = conversation
    this.change(conversation, {})
  }

  readonly sendMessage = async (text: string): Promise<void> => {
    const content = text.trim()
    const { conversation } = this
    if (!content || conversation.isLoading) return
    const question = { id: crypto.randomUUID(), role: 'user' as const, content, timestamp: new Date().toISOString() }
    await this.answer(conversation, conversation.messages, question, [])
  }

  /** Writes the last answer anew. The former one stays until then. */
  readonly regenerateLast = async (): Promise<void> => {
    const { conversation } = this
    const at = conversation.messages.findLastIndex(({ role }) => role === 'user')
    const question = conversation.messages[at]
    if (!question || conversation.isLoading) return
    const later = conversation.messages.slice(at + 1).map(({ id }) => id)
    await this.answer(conversation, conversation.messages.slice(0, at), question, later)
  }

  /** Asks a changed question in place of the former one and of what followed it. */
  readonly editUserMessage = async (message: ShownMessage, text: string): Promise<void> => {
    const content = text.trim()
    const { conversation } = this
    const at = conversation.messages.findIndex(({ id }) => id === message.id)
    if (at < 0 || !content || conversation.isLoading) return
    const question = { ...message, id: crypto.randomUUID(), content, timestamp: new Date().toISOString() }
    const later = conversation.messages.slice(at).map(({ id }) => id)
    await this.answer(conversation, conversation.messages.slice(0, at), question, later)
  }

  readonly askAgain = async (): Promise<void> => this.conversation.again?.()

  private async answer(
    conversation: Conversation,
    earlier: ShownMessage[],
    question: ShownMessage,
    removed: string[],
  ): Promise<void> {
    const before = conversation.messages
    const timestamp = new Date(Math.max(Date.now(), Date.parse(question.timestamp) + 1)).toISOString()
    let answer: ShownMessage = { id: crypto.randomUUID(), role: 'assistant', content: '', timestamp, isStreaming: true }
    const sessionId = (conversation.searchSessionId ??= crypto.randomUUID())
    const control = new AbortController()
    const show = (part: Partial<ShownMessage>, rest: Partial<Conversation> = {}) => {
      answer = { ...answer, ...part }
      this.change(conversation, { ...rest, messages: [...earlier, question, answer] })
    }
    for (const { id } of [question, answer]) conversation.own.add(id)
    conversation.removed = [...conversation.removed, ...removed]
    this.running.set(sessionId, conversation)
    show({}, { isLoading: true, problem: undefined, control })
    const { id, content } = question
    const asked = {
      workspace_id: this.workspaceId,
      session_id: sessionId,
      name: nameOf(earlier[0]?.content ?? content),
      question: { id, content, timestamp: question.timestamp },
      answer: { id: answer.id, timestamp },
      removed,
    }
    try {
      for await (const piece of askKnowledge(asked, control.signal)) {
        show(typeof piece === 'string' ? { content: answer.content + piece } : piece)
      }
      show({ isStreaming: false }, { isLoading: false })
      this.notifyIfAway(answer.content, conversation)
    } catch (problem) {
      const isKnown = before.some((one) => one.id === id)
      // Until new words are there a former answer stays.
      const isAnswered = isKnown && before.at(-1)?.role === 'assistant'
      if (control.signal.aborted && (answer.content || !isAnswered)) {
        show({ isStreaming: false, ...(!answer.content && { plain: 'stopped', sources: [] }) }, { isLoading: false })
        return await this.persistToSession(conversation, removed)
      }
      // The former answer is still there; so is a question that nobody has answered.
      conversation.removed = conversation.removed.filter((one) => !removed.includes(one))
      const messages = isKnown ? before : [...earlier, question]
      // The server may have finished what only this page has lost.
      const again = () => this.answer(conversation, earlier, question, [...removed, answer.id])
      this.change(conversation, { isLoading: false, messages, again, ...(!control.signal.aborted && { problem }) })
    } finally {
      this.running.delete(sessionId)
    }
  }

  readonly setMessages = (messages: ShownMessage[]) => this.change(this.conversation, { messages })

  /** Begins a new conversation. An answer that is being written is finished for the old one. */
  readonly clearMessages = () => {
    if (this.conversation.messages.length > 0 || this.conversation.searchSessionId) this.show(newConversation())
  }

  /** Ends the answer; what is there of it stays. */
  readonly cancelRequest = () => {
    const { control, messages } = this.conversation
    const answer = messages.at(-1)
    control?.abort()
    if (answer?.isStreaming) void stopAnswer(answer.id).catch(() => undefined)
  }

  /** Shows a saved conversation, with what was written here and is not saved yet. */
  readonly loadSession = (session: SavedSession): boolean => {
    if (this.conversation.searchSessionId !== session.id) {
      const running = this.running.get(session.id)
      this.show(running ?? { ...newConversation(), searchSessionId: session.id })
    }
    const { conversation } = this
    this.change(conversation, { messages: addSaved(conversation, session.messages) })
    return true
  }

  /** Saves what is finished. What others wrote in this conversation stays. */
  readonly persistToSession = async (conversation = this.conversation, removed: string[] = []): Promise<void> => {
    const { searchSessionId, own } = conversation
    if (!searchSessionId) return
    const finished = conversation.messages.flatMap(({ isStreaming, ...message }): AskMessage[] =>
      isStreaming || !own.has(message.id) ? [] : [message],
    )
    if (finished.length === 0) return
    try {
      await saveMessages(searchSessionId, finished, removed)
    } catch (error) {
      console.warn('Failed to persist Ask AI session in background:', error)
    }
  }

  /** Tells of a finished answer, unless somebody is looking at it. */
  readonly notifyIfAway = (answer: string, conversation = this.conversation) => {
    const isWatched = this.viewerCount > 0 && !document.hidden && conversation === this.conversation
    if (isWatched) return
    const { t } = translations
    const words = plainWords(answer)
    const preview = words.length > 80 ? `${words.slice(0, 80)}…` : words
    showToast({
      title: t('brain:yourAiAnswerIsReady', 'Your AI answer is ready'),
      text: preview || t('brain:openAskAiToView', 'Open Ask AI to view the response.'),
      duration: 8000,
      action: {
        label: t('brain:view', 'View'),
        onClick: () => this.open(sessionAddress(conversation.searchSessionId)),
      },
    })
  }

  /** Forgets everything. The server finishes what it writes. */
  readonly end = () => {
    for (const { control, own } of this.running.values()) {
      own.clear()
      control?.abort()
    }
    this.running.clear()
    this.show(newConversation())
  }
}

const stores = new Map<string, AskAiSessionStore>()
let unfollow: (() => void) | undefined

const keyOf = (workspaceId: string, userId: string) => `${workspaceId} ${userId}`

/** Nothing of it stays once somebody signs out or opens another workspace. */
function forgetOthers() {
  const session = getOmnarSession()
  const current = keyOf(session?.tenant_id ?? '', session?.user_id ?? '')
  for (const [key, store] of stores) {
    if (key === current) continue
    store.end()
    stores.delete(key)
  }
}

/** The one store of a person in a workspace. */
export function askStoreOf(workspaceId: string, userId: string): AskAiSessionStore | undefined {
  if (!workspaceId || !userId) return undefined
  unfollow ??= onSessionChange(forgetOthers)
  const key = keyOf(workspaceId, userId)
  const store = stores.get(key) ?? new AskAiSessionStore(workspaceId)
  stores.set(key, store)
  return store
}
