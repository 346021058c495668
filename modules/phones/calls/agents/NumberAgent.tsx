/*
 * Shows which voice agent a phone number uses and lets the person pick another, edit the current
 * one or make a new one. The number's stored agent id is matched against the loaded agents to find
 * the selected one. A choice in the list and a save in the dialog both end in `choose`, so a newly
 * made agent is assigned to this number at once.
 */
import { Pencil, Plus } from 'lucide-react'
import { useState } from 'react'
import { type ManagedNumber, useNumberChange } from '~/modules/phones/calls/numbers/numbersData'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { Select } from '~/shared/ui/Select'
import { useVoiceAgents } from './voiceAgentsData'

const VoiceAgentDialog = nextPart(() => import('./VoiceAgentDialog').then((file) => file.VoiceAgentDialog))

const none = ''

/** The voice agent with which a number is tried, and the way to change it or to make one. */
export function NumberAgent({ number }: { number: ManagedNumber }) {
  const { t } = useTranslation('comms')
  const { data: agents = [] } = useVoiceAgents()
  // Undefined keeps the dialog closed. 'own' opens it with the selected agent, 'new' opens it
  // without one, which makes the dialog create an agent.
  const [edited, setEdited] = useState<'new' | 'own'>()
  const change = useNumberChange(t('voiceAgent.notChosen', 'The voice agent could not be changed'))
  // While the agents load, or when the id is not among them, this is undefined: the list then
  // shows no agent and the edit button is left out.
  const own = agents.find(({ id }) => id === number.voice_agent_id)
  // A falsy choice is sent as null, which takes the agent off the number; an id is sent as it is.
  const choose = (agentId: string) => change.mutate({ id: number.id, voice_agent_id: agentId || null })
  return (
    <div className="flex items-start gap-1">
      <div className="min-w-0 flex-1">
        <Select
          label={t('voiceAgent.title', 'Voice agent')}
          options={[
            { value: none, label: t('voiceAgent.none', 'No voice agent') },
            ...agents.map(({ id, name }) => ({ value: id, label: name })),
          ]}
          value={own?.id ?? none}
          disabled={change.isPending}
          onChange={choose}
        />
      </div>
      <span className="flex pt-6">
        {own && (
          <IconButton icon={Pencil} label={t('voiceAgent.edit', 'Edit voice agent')} onClick={() => setEdited('own')} />
        )}
        <IconButton icon={Plus} label={t('voiceAgent.new', 'New Voice Agent')} onClick={() => setEdited('new')} />
      </span>
      {edited && (
        <VoiceAgentDialog
          agent={edited === 'own' ? own : undefined}
          onSaved={choose}
          onClose={() => setEdited(undefined)}
        />
      )}
    </div>
  )
}
