import { useState } from 'react'
import { ChatPane, newLine, type ChatLine } from '~/modules/support/services/chat/ChatPane'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendAddress, backendKey } from '~/packages/db/backendSettings'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'

type Props = { workspaceId: string; siteToken: string | null; welcomeMessage: string }
type Answer = { reply?: string; error?: string; sources?: { title: string }[]; retrievalMethod?: string }

/** Tries the chat with its present settings. Nothing of it is kept or counted. */
export function WebchatTestChat({ workspaceId, siteToken, welcomeMessage }: Props) {
  const { t } = useTranslation('bots')
  const [lines, setLines] = useState<ChatLine[]>([])
  const [outcome, setOutcome] = useState<'ai_handled' | 'needs_human'>()
  const [isBusy, setBusy] = useState(false)
  const add = (line: ChatLine) => setLines((before) => [...before, line])
  async function ask(messages: { role: string; content: string }[]): Promise<Answer> {
    const { data } = await backendClient.auth.getSession()
    const answer = await fetch(`${backendAddress.replace(/\/+$/, '')}/functions/v1/webchat-ai`, {
      method: 'POST',
      headers: {
        'content-type': 'application/json',
        apikey: backendKey,
        authorization: `Bearer ${data.session?.access_token ?? backendKey}`,
      },
      body: JSON.stringify({ workspaceId, siteToken, messages, welcomeMessage, skipLogging: true }),
    })
    const said: Answer = await answer.json().catch(() => ({}))
    if (answer.ok) return said
    const problem = said.error || `Failed to get AI response (${answer.status})`
    if (problem.includes('Rate limit')) {
      const text = t('rateLimitedText', 'Please wait a moment and try again.')
      showToast({ kind: 'error', title: t('comms:i18n.rateLimited', 'Rate limited'), text })
    }
    throw new Error(problem)
  }
  async function send(content: string): Promise<void> {
    const asked = newLine('user', content)
    add(asked)
    setBusy(true)
    try {
      const { reply = '', sources = [] } = await ask(
        [...lines, asked].map(({ role, content: said }) => ({ role, content: said })),
      )
      const names = sources.map(({ title }) => title).join(', ')
      const note = names && (
        <span className="mt-1 block text-xs text-muted-foreground">{t('from', 'From {{names}}', { names })}</span>
      )
      add({ ...newLine('assistant', reply), note })
      setOutcome('ai_handled')
    } catch (error) {
      console.error('Webchat AI error:', error)
      add(newLine('system', (error instanceof Error && error.message) || 'Error: Failed to get AI response.'))
      setOutcome('needs_human')
    } finally {
      setBusy(false)
    }
  }
  return (
    <>
      {outcome && (
        <p className="px-4 pt-3">
          <StatusBadge
            status={outcome}
            variant={outcome === 'ai_handled' ? 'green' : 'amber'}
            label={outcome === 'ai_handled' ? t('answered', 'Answered by the AI') : t('needsPerson', 'Needs a person')}
          />
        </p>
      )}
      <ChatPane label={t('testChat', 'Test chat')} lines={lines} isBusy={isBusy} onSend={(text) => void send(text)} />
    </>
  )
}
