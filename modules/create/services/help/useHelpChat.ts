import { useRef, useState } from 'react'
import { askAssistant } from '~/modules/essentials/services/askAssistant'
import { findArticles } from '~/packages/core/help/findArticles'
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { useTranslation } from '~/packages/core/languages/useTranslation'

export type ChatMessage = { role: 'user' | 'assistant'; content: string }

/** Something that can be done in an editor, with its key as "⌘D". */
export type EditorTool = { name: string; shortcut?: string }

/** Questions to the help menu. What the editor itself knows is answered at once, all else by the assistant. */
export function useHelpChat(tools: EditorTool[], helpArticles: HelpArticle[]) {
  const { t } = useTranslation('editor')
  const [messages, setMessages] = useState<ChatMessage[]>([])
  const [isBusy, setBusy] = useState(false)
  const waits = useRef(false)
  const say = (message: ChatMessage) => setMessages((now) => [...now, message])

  const articles = helpArticles.map(({ id, title, answer }) => ({
    id,
    title: t(title.key, title.english),
    text: typeof answer === 'function' ? '' : t(answer.key, answer.english),
  }))

  /** A tool that is named with few words, else an article that speaks of it. */
  function answerHere(question: string): string | undefined {
    const words = question.toLowerCase()
    const isShort = words.split(/\s+/).length < 6
    const tool = tools.find(({ name, shortcut }) => shortcut && isShort && words.includes(name.toLowerCase()))
    if (tool) return t('help.tool', 'The key for {{name}} is {{shortcut}}.', tool)
    return findArticles(question, articles)[0]?.text
  }

  async function ask(typed: string): Promise<void> {
    const question = typed.trim()
    if (!question || waits.current) return
    waits.current = true
    setBusy(true)
    say({ role: 'user', content: question })
    try {
      const known = answerHere(question)
      let answer = known ?? ''
      if (!known) {
        const signal = AbortSignal.timeout(60_000)
        for await (const piece of askAssistant({ question, history: messages, articles, signal })) answer += piece
        if (!answer.trim()) throw new Error('The answer is empty')
      }
      say({ role: 'assistant', content: answer })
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
