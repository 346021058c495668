import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { NoAIProviderError } from '~/packages/core/ai/gatewayErrors'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { translations } from '~/packages/core/translations'
import { designRequest } from '~/shared/drawing/templates/matching/matchTemplate'
import { createObservable } from '~/shared/editor/observable'
import { answerDesign } from './answerDesign'
import { answerEdit } from './answerEdit'
import { answerMenu } from './answerMenu'
import { failureWords, Offline } from './failureWords'
import { generate } from './generate'
import { type GenerationType, generatedKindOf, isThing } from './generationTypes'
import { type AssistantMessage, keepChat, readChat } from './messages'
import { fetchWebsiteContextForAI, siteIn } from './siteContext'
import type { StyleReference } from './styleReference'
import type { Answer, Attachment, Surroundings, Wish } from './wish'

const { t } = translations

/** What a request is for, as far as its words say it. */
function typeOf(editor: CanvasEditor, request: string, hasFile: boolean): GenerationType {
  if (hasFile) return 'menu'
  const { selectedIds, pageId } = editor.design.state.get()
  const hasChosen = selectedIds.length > 0
  const isEmpty = !editor.design.store.page(pageId)?.elements.length
  const kind = generatedKindOf(request, hasChosen)
  if (kind) return kind
  if (designRequest(request)) return 'design'
  if (!hasChosen && isThing(request)) return 'image'
  return isEmpty ? 'design' : 'edit'
}

async function answerTo(type: GenerationType, wish: Wish): Promise<Answer> {
  if (type === 'edit') return answerEdit(wish)
  if (type === 'design') return answerDesign(wish)
  return type === 'menu' ? answerMenu(wish) : generate(type, wish)
}

export type DesignChat = ReturnType<typeof openChat>

/** What is said about one design. It goes on while its panel is closed. */
function openChat(editor: CanvasEditor, userId: string) {
  const { design, designId } = editor
  const messages = createObservable<AssistantMessage[]>(readChat(userId, designId))
  const references = createObservable<StyleReference[]>([])
  const attachments = createObservable<Attachment[]>([])
  const progress = createObservable('')
  /** The newest change, for as long as nothing was done after it. */
  const undoable = createObservable<string | undefined>(undefined)
  /** What came with a request, should it be made again. */
  const filesOf = new Map<string, Attachment[]>()
  let running: { id: string; controller: AbortController } | undefined

  const write = (next: AssistantMessage[]) => {
    messages.set(next)
    keepChat(userId, designId, next)
  }
  const change = (id: string, fields: Partial<AssistantMessage>) =>
    write(messages.get().map((message) => (message.id === id ? { ...message, ...fields } : message)))

  design.store.onChange(({ from }) => {
    if (from !== 'colleague' && from !== 'opening') undoable.set(undefined)
  })

  async function work(id: string, type: GenerationType, request: string, around: Surroundings): Promise<void> {
    const controller = new AbortController()
    running = { id, controller }
    progress.set('')
    const { signal } = controller
    const all = messages.get()
    const wish: Wish = {
      ...around,
      editor,
      request,
      references: references.get(),
      attachments: filesOf.get(id) ?? [],
      before: all.slice(
        0,
        all.findIndex((message) => message.id === id),
      ),
      signal,
      tell: progress.set,
    }
    try {
      if (!onlineMonitor.online) throw new Offline()
      const address = siteIn(request)
      if (address) {
        progress.set(t('editor:aiAssistant.readingSite', 'Reading the website…'))
        wish.site = await fetchWebsiteContextForAI(address)
        progress.set('')
      }
      const { isStep, ...answer } = await answerTo(type, wish)
      if (wish.site === null) {
        const unread = t('editor:aiAssistant.siteUnread', 'The website could not be read, so its look is not used.')
        answer.content = [answer.content, unread].join(' ')
      }
      if (signal.aborted) return
      change(id, { generationType: type, ...answer, isLoading: false })
      if (isStep) undoable.set(id)
    } catch (error) {
      if (signal.aborted) return
      console.warn('[assistant] No answer:', error)
      const isWithoutProvider = error instanceof NoAIProviderError
      // The connection may have gone while the answer was on its way.
      const content = failureWords(onlineMonitor.online ? error : new Offline())
      change(id, { isLoading: false, hasFailed: true, isWithoutProvider, content })
    } finally {
      if (running?.id === id) running = undefined
    }
  }

  const waiting = { content: '', isLoading: true, hasFailed: false, isWithoutProvider: false, actions: undefined }
  const isBusy = () => running !== undefined

  return {
    messages,
    references,
    attachments,
    progress,
    undoable,
    ask(request: string, around: Surroundings): void {
      const words = request.trim()
      if (!words || isBusy()) return
      const type = typeOf(editor, words, attachments.get().length > 0)
      const [question, id] = [crypto.randomUUID(), crypto.randomUUID()]
      const timestamp = new Date()
      filesOf.set(id, attachments.get())
      attachments.set([])
      write([
        ...messages.get(),
        { id: question, role: 'user', content: words, timestamp },
        { id, role: 'assistant', timestamp, generationType: type, request: words, ...waiting },
      ])
      void work(id, type, words, around)
    },
    /** The same once more, in the place of its answer. */
    again({ id, request, generationType }: AssistantMessage, around: Surroundings): void {
      if (!request || isBusy()) return
      const type = generationType ?? typeOf(editor, request, false)
      const results = { generatedGradient: undefined, generatedElements: undefined, generatedImage: undefined }
      change(id, { ...waiting, ...results, generatedVideo: undefined, storageKey: undefined, posterAddress: undefined })
      void work(id, type, request, around)
    },
    stop(): void {
      if (!running) return
      const { id, controller } = running
      controller.abort()
      running = undefined
      change(id, { isLoading: false, hasFailed: true, content: t('editor:aiAssistant.stopped', 'Stopped.') })
    },
    undo(): void {
      undoable.set(undefined)
      design.undo()
    },
  }
}

const chats = new WeakMap<CanvasEditor, DesignChat>()

/** The chat about an open design: the same one each time. */
export function designChat(editor: CanvasEditor, userId: string): DesignChat {
  const chat = chats.get(editor) ?? openChat(editor, userId)
  chats.set(editor, chat)
  return chat
}
