import { useState } from 'react'
import { ChatPane, historyOf, newLine, type ChatLine } from '~/modules/support/services/chat/ChatPane'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'

type Props = { workspaceId: string; siteToken: string | null; botId: string; name: string; welcome: string }

/** What stands around the pane can follow the conversation. */
const report = (name: 'messageSent' | 'messageReceived' | 'error', detail: object) =>
  void window.dispatchEvent(new CustomEvent(`aiChat:${name}`, { detail }))

function wordsOf(problem: string): string {
  if (problem.includes('403') || problem.includes('token')) return 'This session has expired. Please reload the page.'
  if (problem.includes('Rate limit') || problem.includes('429')) return 'Too many messages. Please wait a moment.'
  return "I'm having trouble connecting. Please try again."
}

/** A bot as customers will meet it. */
export function EmbeddedChatPane({ workspaceId, siteToken, botId, name, welcome }: Props) {
  const { t } = useTranslation('bots')
  const [lines, setLines] = useState<ChatLine[]>([{ id: 'welcome', role: 'assistant', content: welcome }])
  const [conversationId, setConversationId] = useState<string>()
  const [isBusy, setBusy] = useState(false)
  const add = (line: ChatLine) => setLines((before) => [...before, line])
  async function send(content: string): Promise<void> {
    const asked = newLine('user', content)
    add(asked)
    setBusy(true)
    report('messageSent', { content })
    try {
      const messages = historyOf([...lines, asked])
      const answer = await callFunction('webchat-ai', { workspaceId, siteToken, conversationId, messages, botId })
      const { reply, conversationId: id } = answer as { reply?: string; conversationId?: string }
      setConversationId((known) => known ?? id)
      add(newLine('assistant', reply || "Sorry, I couldn't process that."))
      report('messageReceived', { content: reply })
    } catch (error) {
      const problem = error instanceof Error ? error.message : ''
      add(newLine('assistant', wordsOf(problem)))
      report('error', { error: problem })
    } finally {
      setBusy(false)
    }
  }
  return (
    <ChatPane
      label={t('previewOf', 'Chat with {{name}}', { name })}
      lines={lines}
      isBusy={isBusy}
      onSend={(text) => void send(text)}
    />
  )
}
