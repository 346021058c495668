import { useState } from 'react'
import { ChatPane, historyOf, newLine, type ChatLine } from '~/modules/support/services/chat/ChatPane'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callPublicFunction } from '~/packages/core/webchat/callPublicFunction'
import type { ChatSession } from './jobIntake'

type Props = {
  session: ChatSession | undefined
  /** Gives a new token for the same session, where the old one has ended. */
  onRenew: () => Promise<string | undefined>
}
type Answer = { reply?: string; response?: string; conversationId?: string }

const isRefused = (problem: string) => /403|token|Invalid site token/.test(problem)

/** Answers questions of somebody who came by a link of their own. */
export function SessionChatPane({ session, onRenew }: Props) {
  const { t } = useTranslation('intake')
  const welcome = t('chatWelcome', 'Ask me anything while you write.')
  const [lines, setLines] = useState<ChatLine[]>([{ id: 'welcome', role: 'assistant', content: welcome }])
  const [conversationId, setConversationId] = useState<string>()
  const [isBusy, setBusy] = useState(false)
  const add = (line: ChatLine) => setLines((before) => [...before, line])
  async function send(content: string): Promise<void> {
    if (!session) return
    const asked = newLine('user', content)
    add(asked)
    setBusy(true)
    const body = { workspaceId: session.workspaceId, conversationId, messages: historyOf([...lines, asked]) }
    const ask = (siteToken: string) => callPublicFunction<Answer>('webchat-ai', { ...body, siteToken })
    let answer = await ask(session.siteToken)
    if (answer.error && isRefused(answer.error)) {
      const renewed = await onRenew().catch(() => undefined)
      if (renewed) answer = await ask(renewed)
    }
    const { data, error } = answer
    if (error) add(newLine('assistant', "I'm having trouble connecting. Please try again."))
    else {
      setConversationId((known) => known ?? data?.conversationId)
      add(newLine('assistant', data?.reply || data?.response || "Sorry, I couldn't process that."))
    }
    setBusy(false)
  }
  return (
    <ChatPane label={t('questions', 'Questions')} lines={lines} isBusy={isBusy} onSend={(text) => void send(text)} />
  )
}
