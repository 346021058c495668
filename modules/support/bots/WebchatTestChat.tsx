import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { ChatPane, newLine, type ChatLine } from '~/modules/support/services/chat/ChatPane'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { WidgetBranding } from '~/packages/core/webchat/widgetClient'
import { backendClient } from '~/packages/db/backendClient'
import { backendAddress, backendKey } from '~/packages/db/backendSettings'
import { ensureContrast } from '~/packages/core/brand/brandTheme'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'

type Props = { workspaceId: string; siteToken: string | null; welcomeMessage: string }
type Answer = {
  _branding?: WidgetBranding
  reply?: string
  error?: string
  sources?: { title: string }[]
  retrievalMethod?: string
}

/** Tries the chat with its present settings. Nothing of it is kept or counted. */
export function WebchatTestChat({ workspaceId, siteToken, welcomeMessage }: Props) {
  const { t } = useTranslation('bots')
  const [lines, setLines] = useState<ChatLine[]>([])
  const [outcome, setOutcome] = useState<'ai_handled' | 'needs_human'>()
  const [isBusy, setBusy] = useState(false)
  // Greeting and look are those that visitors see, with what is being typed.
  const { data: look } = useQuery({
    queryKey: ['webchat-look', workspaceId],
    queryFn: async () => (await ask([], { validateOnly: true }))._branding ?? null,
  })
  const greeting = welcomeMessage.trim() || t('welcomeExample', 'Hello! How can I help you?')
  const add = (line: ChatLine) => setLines((before) => [...before, line])
  async function ask(messages: { role: string; content: string }[], more: object = {}): Promise<Answer> {
    const { data } = await backendClient.auth.getSession()
    const answer = await fetch(`${backendAddress.replace(/\/+$/, '')}/functions/v1/webchat-ai`, {
      method: 'POST',
      headers: {
        'content-type': 'application/json',
        apikey: backendKey,
        authorization: `Bearer ${data.session?.access_token ?? backendKey}`,
      },
      body: JSON.stringify({ workspaceId, siteToken, messages, welcomeMessage, skipLogging: true, ...more }),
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
      const names = sources.map(({ title }) => title).join(comma())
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
          <StatusBadge status={outcome} />
        </p>
      )}
      {look && (
        <header
          className="mx-4 mt-3 flex items-center gap-2 rounded-md px-3 py-2 text-sm font-semibold"
          style={{ background: look.primaryColor, color: ensureContrast('#ffffff', look.primaryColor) }}
        >
          {look.logoUrl && (
            <img src={look.logoUrl} alt="" className="h-7 max-w-28 min-w-7 rounded-md bg-white object-contain p-0.5" />
          )}
          {look.name}
        </header>
      )}
      <ChatPane
        label={t('testChat', 'Test chat')}
        lines={[{ id: 'welcome', role: 'assistant', content: greeting }, ...lines]}
        isBusy={isBusy}
        onSend={(text) => void send(text)}
      />
    </>
  )
}
