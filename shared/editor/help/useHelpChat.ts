import { useRef, useState } from 'react'
import { askAssistant } from '~/packages/core/help/askAssistant'
import { findArticles } from '~/packages/core/help/findArticles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type EditorHelp, type EditorTool, findTools } from './editorHelp'

export type ChatMessage = {
  role: 'user' | 'assistant'
  content: string
  /** To which the answer leads. */
  tools?: EditorTool[]
}

type Answer = Omit<ChatMessage, 'role'>

/** Questions to the help menu. What the editor itself knows is answered at once, all else by the assistant. */
export function useHelpChat(tools: () => EditorTool[], readArticles: EditorHelp['articles']) {
  const { t } = useTranslation('editor')
  const [messages, setMessages] = useState<ChatMessage[]>([])
  const [isBusy, setBusy] = useState(false)
  const waits = useRef(false)
  const say = (message: ChatMessage) => setMessages((now) => [...now, message])

  async function articlesNow() {
    // Without a connection they may not be here, and tools are found all the same.
    const articles = (await readArticles?.().catch(() => [])) ?? []
    return articles.map(({ id, title, answer }) => ({
      id,
      title: t(title.key, title.english),
      text: typeof answer === 'function' ? '' : t(answer.key, answer.english),
    }))
  }

  /** What a tool says of itself, else an article that speaks of it, else its key. */
  function answerHere(question: string, articles: Awaited<ReturnType<typeof articlesNow>>): Answer | undefined {
    const found = findTools(question, tools())
    const [tool] = found
    const leading = found.filter(({ open }) => open).slice(0, 2)
    if (tool?.answer) return { content: tool.answer, tools: leading.slice(0, 1) }
    const [article] = findArticles(question, articles)
    if (article?.text) return { content: article.text, tools: leading }
    if (!tool) return undefined
    const { name, shortcut } = tool
    if (shortcut)
      return { content: t('help.tool', 'The key for {{name}} is {{shortcut}}.', { name, shortcut }), tools: leading }
    return { content: t('help.here', 'You find it here:'), tools: leading }
  }

  async function askElsewhere(question: string, articles: Awaited<ReturnType<typeof articlesNow>>): Promise<Answer> {
    const history = messages.slice(-6).map(({ role, content }) => ({ role, content: content.slice(0, 8000) }))
    const signal = AbortSignal.timeout(60_000)
    let content = ''
    for await (const piece of askAssistant({ question, history, articles, signal })) content += piece
    if (!content.trim()) throw new Error('The answer is empty')
    return { content }
  }

  async function ask(typed: string): Promise<void> {
    const question = typed.trim()
    if (!question || waits.current) return
    waits.current = true
    setBusy(true)
    say({ role: 'user', content: question })
    try {
      const articles = await articlesNow()
      const answer = answerHere(question, articles) ?? (await askElsewhere(question, articles))
      say({ role: 'assistant', ...answer })
    } catch (error) {
      console.warn('The help assistant did not answer:', error)
      say({
        role: 'assistant',
        content: t(
          'helpMenuAi.aiUnavailable',
          "I couldn't reach the AI assistant just now. Try the search icon (magnifying glass) to find a tool by name, press '?' for keyboard shortcuts, or use Feedback & Support below to reach us.",
        ),
      })
    } finally {
      waits.current = false
      setBusy(false)
    }
  }
  return { messages, isBusy, ask }
}
