/*
 * Runs the dialog that creates or edits a voice agent, with one form spread over three tabs.
 * Saving first checks the form, then sends the whole configuration under a fixed agent id to the
 * backend function. The answer decides what follows: active calls or a taken name keep the dialog
 * open with a message, while success refreshes the agent list, hands the id to the caller and
 * closes. The three parts share the form object and stay mounted when hidden, so switching tabs
 * loses nothing.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { Problem } from '~/shared/ui/Problem'
import { showToast } from '~/shared/ui/showToast'
import { Tabs } from '~/shared/ui/Tabs'
import { AgentBasics } from './AgentBasics'
import { AgentVoice } from './AgentVoice'
import { AgentWords } from './AgentWords'
import { agentConfig, agentForm } from './voiceAgent'
import { voiceAgentErrorMessage } from './voiceAgentErrorMessage'
import type { VoiceAgent } from './voiceAgentsData'

type Props = { agent?: VoiceAgent; onSaved: (agentId: string) => void; onClose: () => void }
type Step = 'basics' | 'voice' | 'words'

/** Makes or changes a voice that answers calls: what it is there for, how it sounds, and what it says. */
export function VoiceAgentDialog({ agent, onSaved, onClose }: Props) {
  const { t, i18n } = useTranslation('comms')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  // A new agent gets its id here, once per opened dialog. The initializer runs only on the first
  // render, so a second try after a refused save sends the same id again. AgentWords gets
  // `agent?.id` instead, because an agent that is not stored yet has no numbers to look up.
  const [agentId] = useState(() => agent?.id ?? crypto.randomUUID())
  const [step, setStep] = useState<Step>('basics')
  // The last name that the server refused, trimmed. The form check compares against it, so the
  // message goes when the name is changed and returns when the same name is typed again.
  const [takenName, setTakenName] = useState<string>()
  // Zero means no notice. Any higher number shows the notice above the tabs, whichever tab is
  // open.
  const [activeCalls, setActiveCalls] = useState(0)
  // The interface language is cut to its first two letters as the starting main language: 'de-AT'
  // gives 'de'. It is used only where the agent has no language stored. The name is the only field
  // with a check, and `false` there means that nothing is wrong.
  const form = useForm(
    () => agentForm(agent, i18n.language.slice(0, 2)),
    ({ name }) => ({
      name:
        (!name.trim() && t('voiceAgent.nameless', 'Enter a name')) ||
        (name.trim() === takenName && t('voiceAgent.nameTaken', 'An agent with this name already exists')),
    }),
  )
  const { values, check } = form

  const save = useMutation({
    mutationFn: () =>
      callFunction('voice-agents', { action: 'keep', workspaceId, agentId, config: agentConfig(values) }),
    onSuccess: async (answer) => {
      // Refusals arrive as ordinary answers, not as errors, so they must be handled before the
      // steps for success. An answer without a count is shown as one call.
      if (answer.activeCalls) return setActiveCalls(answer.active_call_count ?? 1)
      if (answer.isNameTaken) {
        setTakenName(values.name.trim())
        return setStep('basics')
      }
      // Waiting for the refetch lets a mounted agent list hold the new agent before `onSaved`
      // passes on its id. NumberAgent needs this to show the agent as selected.
      await queryClient.invalidateQueries({ queryKey: ['voice-agents-page'] })
      onSaved(agentId)
      return onClose()
    },
    onError: (error) =>
      showToast({ kind: 'error', title: voiceAgentErrorMessage(t, error, agent ? 'update' : 'create') }),
    meta: { tellsFailure: true },
  })
  function submit() {
    // The notice from an earlier try must go first, or it would still stand there while the new
    // answer is awaited.
    setActiveCalls(0)
    // A failed check leads to the basics tab because the name field is there; on another tab its
    // message would be hidden.
    if (check()) save.mutate()
    else setStep('basics')
  }

  return (
    <Dialog
      title={agent ? t('voiceAgent.edit', 'Edit voice agent') : t('voiceAgent.new', 'New Voice Agent')}
      onClose={onClose}
      action={{ label: t('voiceAgent.save', 'Save agent'), onClick: submit, loading: save.isPending }}
    >
      <div className="grid gap-4">
        <Tabs
          variant="segmented"
          label={t('voiceAgent.parts', 'Parts of the agent')}
          tabs={[
            { value: 'basics', label: t('voiceAgent.basics', 'Basics') },
            { value: 'voice', label: t('voiceAgent.voice', 'Voice') },
            { value: 'words', label: t('voiceAgent.words', 'What it says') },
          ]}
          value={step}
          onChange={setStep}
        />
        {activeCalls > 0 && (
          <Problem>
            {t('voiceAgent.activeCalls', {
              count: activeCalls,
              defaultValue_one: 'This agent is on {{count}} call. Change it once that is over',
              defaultValue_other: 'This agent is on {{count}} calls. Change it once they are over',
            })}
          </Problem>
        )}
        {/* All of them stay in the form: closing asks by what it holds. */}
        <div className="grid gap-4" hidden={step !== 'basics'}>
          <AgentBasics form={form} />
        </div>
        <div className="grid gap-4" hidden={step !== 'voice'}>
          <AgentVoice form={form} />
        </div>
        <div className="grid gap-4" hidden={step !== 'words'}>
          <AgentWords form={form} agentId={agent?.id} />
        </div>
      </div>
    </Dialog>
  )
}
