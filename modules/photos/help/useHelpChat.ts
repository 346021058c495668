/*
 * Keeps a help conversation and answers one question at a time. A question is shown at once, then
 * looked up among the tools and articles; if that gives no text, it goes to the assistant, whose
 * pieces are gathered into one message. A failure becomes a message too, so the conversation goes
 * on.
 */
import { useRef, useState } from 'react'
import { askAssistant } from '~/modules/essentials/services/askAssistant'
import { helpArticles } from '~/modules/photos/helpArticles'
import { toolSlots, toolsOf } from '~/modules/photos/tools/toolLayout'
import { findArticles } from '~/packages/core/help/findArticles'
import { useTranslation } from '~/packages/core/languages/useTranslation'

export type ChatMessage = { role: 'user' | 'assistant'; content: string }

/** Questions to the help menu. What the editor itself knows is answered at once, all else by the assistant. */
export function useHelpChat() {
  const { t } = useTranslation('photos')
  const [messages, setMessages] = useState<ChatMessage[]>([])
  const [isBusy, setBusy] = useState(false)
  // A ref changes at once, whereas isBusy changes with the next render; two quick calls could both
  // pass a check on the state.
  const waits = useRef(false)
  const say = (message: ChatMessage) => setMessages((now) => [...now, message])

  // An answer that is a function has no plain text, so it counts as empty here.
  const articles = helpArticles.map(({ id, title, answer }) => ({
    id,
    title: t(title.key, title.english),
    text: typeof answer === 'function' ? '' : t(answer.key, answer.english),
  }))

  /** A tool that is named with few words, else an article that speaks of it. */
  function answerHere(question: string): string | undefined {
    const words = question.toLowerCase()
    const tool = toolSlots
      .flatMap(toolsOf)
      .find(({ label }) => words.split(/\s+/).length < 6 && words.includes(t(label.key, label.english).toLowerCase()))
    if (tool?.shortcut) {
      const name = t(tool.label.key, tool.label.english)
      return t('help.tool', '{{name}} is in the tools at the side. Its key is {{shortcut}}.', {
        name,
        shortcut: tool.shortcut,
      })
    }
    // Nothing found and an empty text are both falsy, and both send the question to the assistant.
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
        // These messages are from the render that made this function, so the new question is not
        // among them and is passed separately.
        for await (const piece of askAssistant({ question, history: messages, articles, signal })) answer += piece
        // A stream that ends with blanks alone is handled like a failed request.
        if (!answer.trim()) throw new Error('The answer is empty')
      }
      say({ role: 'assistant', content: answer })
    } catch (error) {
      console.warn('The help assistant did not answer:', error)
      say({
        role: 'assistant',
        content: t(
          'editor:helpMenuAi.aiUnavailable',
          "I couldn't reach the AI assistant just now. Try the search icon (magnifying glass) to find a tool by name, press '?' for keyboard shortcuts, or use Feedback & Support below to reach us.",
        ),
      })
    } finally {
      // Runs after failures as well; otherwise no further question would be accepted.
      waits.current = false
      setBusy(false)
    }
  }
  return { messages, isBusy, ask }
}
