/*
 * Lists the voice agents and runs at most one displayed call at a time, with its transcript below
 * the list. Starting a call fetches a signed address, hands it to `talkWith` along with the
 * greeting, and keeps the function that ends the call in a ref. Lines and the end of the call come
 * back through callbacks that update the state. The ref is shared by the button for hanging up,
 * the start of the next call and the unmount, so each can end the call that is stored there.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Phone, PhoneOff, Trash2 } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { createConversationToken, deleteVoiceAgent, type VoiceAgent } from '~/modules/gateway/client/gatewayClient'
import type { Line } from './talk'

type Props = { agents: VoiceAgent[]; made: VoiceAgent | undefined; greeting: string }

/** The agents that were made here, with a way to talk to each. */
export function VoiceAgents({ agents, made, greeting }: Props) {
  const { t } = useTranslation('gateway')
  const queryClient = useQueryClient()
  const end = useRef<() => void>(undefined)
  // A call takes several awaits to start, and the component may be gone by the time it stands. A
  // ref lets the running function see that, where a state variable would show it the value of an
  // old render.
  const hasLeft = useRef(false)
  const [talking, setTalking] = useState<string>()
  const [lines, setLines] = useState<Line[]>([])
  useEffect(() => {
    // Set again on mount because React's strict mode runs the effect, its cleanup and the effect
    // once more in development; without this the flag would stay true and each call would be ended
    // as soon as it began.
    hasLeft.current = false
    return () => {
      hasLeft.current = true
      end.current?.()
    }
  }, [])
  const remove = useMutation({
    mutationFn: deleteVoiceAgent,
    meta: { failureTitle: t('voiceAgent.notDeleted', 'The agent could not be deleted') },
    // The promise is returned, so the mutation stays pending until the list has been fetched
    // again, and the delete buttons show loading until then.
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['voice-agents'] }),
  })
  // With agents [b] and a new agent a this gives [a, b]; once the fetched list contains a, matched
  // by `agent_id`, it is used as it is and a does not appear twice.
  const all = made && !agents.some(({ agent_id }) => agent_id === made.agent_id) ? [made, ...agents] : agents

  const tellFailure = (text: string) =>
    showToast({ kind: 'error', title: t('liveCall.failed', 'The call could not be started'), text })
  const call = async (agentId: string) => {
    // Ends the call stored from before, so that two agents do not talk at once, and empties the
    // transcript for the new one.
    end.current?.()
    setLines([])
    try {
      // The code for talking is loaded on the first call, not with the page, and at the same time
      // as the token, so the two waits overlap. If either fails, the catch below reports it.
      const [{ talkWith }, { signed_url }] = await Promise.all([import('./talk'), createConversationToken(agentId)])
      if (!signed_url)
        throw new Error(
          t('liveCall.noAddress', 'The voice service did not open a line for the call. Try again in a moment.'),
        )
      setTalking(agentId)
      end.current = await talkWith(signed_url, greeting, {
        onLine: (line) => setLines((before) => [...before, line]),
        // Runs for calls that end well too; the toast appears only when the flag says that it
        // failed.
        onEnd: (hasFailed) => {
          setTalking(undefined)
          if (hasFailed) tellFailure(t('liveCall.noAnswer', 'The voice service does not answer'))
        },
      })
      // Else the microphone would stay on.
      if (hasLeft.current) end.current()
    } catch (error) {
      setTalking(undefined)
      tellFailure(error instanceof Error ? error.message : String(error))
    }
  }
  return (
    <div className="grid gap-6 text-sm">
      <ul>
        {all.map(({ agent_id, name }) => (
          <li key={agent_id} className="flex min-h-12 items-center gap-3 border-b">
            <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
            {talking === agent_id ? (
              <Button size="sm" icon={PhoneOff} onClick={() => end.current?.()}>
                {t('liveCall.end', 'End call')}
              </Button>
            ) : (
              <Button size="sm" icon={Phone} loading={false} onClick={() => call(agent_id)}>
                {t('liveCall.start', 'Talk to it')}
              </Button>
            )}
            <IconButton
              size="sm"
              icon={Trash2}
              loading={remove.isPending}
              label={t('voiceAgent.delete', 'Delete {{name}}', { name })}
              onClick={() => remove.mutate(agent_id)}
            />
          </li>
        ))}
      </ul>
      <ol aria-live="polite" className="grid gap-2">
        {lines.map(({ by, text }, at) => (
          // They only ever grow at the end.
          // oxlint-disable-next-line react/no-array-index-key
          <li key={at} className={classes('max-w-prose', by === 'person' && 'text-muted-foreground')}>
            {text}
          </li>
        ))}
      </ol>
    </div>
  )
}
