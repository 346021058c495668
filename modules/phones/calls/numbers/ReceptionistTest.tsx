/*
 * Holds a written conversation with the receptionist of a number. A message is added to the turns
 * and the whole list is sent to a backend function; its reply joins as the next turn, and the
 * intent it reports is shown below. The greeting is put in front for display alone and is not part
 * of what is sent. The conversation lives in component state, so it is gone when the test is
 * closed.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useVoiceAgents } from '~/modules/phones/calls/agents/voiceAgentsData'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { MissingAI } from '~/shared/connections/MissingAI'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { TextField } from '~/shared/ui/TextField'
import type { ManagedNumber } from './numbersData'

type Turn = { role: 'user' | 'assistant'; content: string }

/** A conversation in writing with whoever would answer at a number without a person. */
export function ReceptionistTest({ number }: { number: ManagedNumber }) {
  const { t } = useTranslation('phone')
  const { data: agents = [] } = useVoiceAgents()
  // Undefined until the query answers. The notice below asks for an explicit false, so it does not
  // flash up during loading.
  const { data: hasAI } = useQuery(aiProviderQuery)
  const [turns, setTurns] = useState<Turn[]>([])
  const [typed, setTyped] = useState('')
  // Holds the intent of the latest answer; a null clears the line.
  const [intent, setIntent] = useState<string | null>(null)
  const ask = useMutation({
    // The backend gets the full conversation each time, not just the newest message.
    mutationFn: (messages: Turn[]) => callFunction('test-ai-receptionist', { phoneNumberId: number.id, messages }),
    onSuccess: (answer) => {
      setIntent(answer.intent)
      // An empty reply still gets a visible turn. That text then belongs to the turns and goes
      // along with the next message.
      const content = answer.reply || t('setupWizard.test.noReply', '(no response)')
      // Appends to the state as it is when the answer arrives, not to the list captured when the
      // message was sent.
      setTurns((before) => [...before, { role: 'assistant', content }])
    },
    meta: { failureTitle: t('setupWizard.test.failed', 'Test failed') },
  })
  const send = () => {
    const content = typed.trim()
    // Enter calls this directly, so the check for a pending call is needed besides the button's
    // loading state. It keeps a second message from going out before the first is answered.
    if (!content || ask.isPending) return
    // Built once for both uses: setTurns takes effect with the next render, so `turns` would still
    // lack the new message here. If the call fails, the caller's turn stays and is sent again with
    // the next one.
    const next: Turn[] = [...turns, { role: 'user', content }]
    setTurns(next)
    setTyped('')
    ask.mutate(next)
  }
  const agent = agents.find(({ id }) => id === number.voice_agent_id)
  // The agent's own first message goes before the greeting of the number. If neither has text, the
  // log starts empty.
  const greeting = jsonText(jsonObject(agent?.config).first_message) || number.greeting
  // After a greeting and one exchange, `heard` has 3 entries and `turns` has 2; the next message
  // makes 3 to send, without the greeting.
  const heard: Turn[] = greeting ? [{ role: 'assistant', content: greeting }, ...turns] : turns
  return (
    <div className="grid gap-3">
      {hasAI === false && (
        <MissingAI
          text={t(
            'setupWizard.test.noAI',
            'AI is not available here yet. Callers hear the sentences of your documents that come closest.',
          )}
        />
      )}
      {heard.length > 0 && (
        <ol role="log" className="grid max-h-72 gap-2 overflow-y-auto text-sm">
          {heard.map(({ role, content }, index) => (
            <li
              // Turns are only added.
              // oxlint-disable-next-line react/no-array-index-key
              key={index}
              className={classes(
                'max-w-[85%] rounded-lg px-3 py-2 wrap-anywhere whitespace-pre-wrap',
                role === 'user' ? 'justify-self-end bg-primary text-primary-foreground' : 'justify-self-start bg-muted',
              )}
            >
              {content}
            </li>
          ))}
        </ol>
      )}
      {intent && (
        <p className="text-sm text-muted-foreground">
          {t('setupWizard.test.intent', 'The caller wants: {{intent}}', { intent })}
        </p>
      )}
      <div className="flex items-end gap-2">
        <div className="min-w-0 flex-1">
          <TextField
            label={t('setupWizard.test.say', 'Say something as a caller')}
            value={typed}
            onChange={setTyped}
            autoComplete="off"
            maxLength={2000}
            onKeyDown={(event) => {
              // While an input method is composing, as for Japanese, Enter confirms the characters
              // and must not send a half-written message.
              if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
              event.preventDefault()
              send()
            }}
          />
        </div>
        <Button loading={ask.isPending} onClick={send}>
          {t('setupWizard.test.send', 'Send')}
        </Button>
      </div>
    </div>
  )
}
