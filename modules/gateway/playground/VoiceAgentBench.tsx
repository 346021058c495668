/*
 * Creates a voice agent from a form and shows it in the list below, where it can be called. Voices
 * and existing agents come from one query, which waits until the settings confirm a voice service.
 * Submitting checks the form, sends the trimmed values within an attempt, then keeps the new agent
 * in `made`, clears the form and has the list fetched again. The voice is either picked or entered
 * by ID, and `isEntered` decides which of the two fields is shown, checked and sent.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { languageOptions } from '~/packages/core/languages/languageOptions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Slider } from '~/shared/ui/Slider'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { createVoiceAgent, type VoiceAgent } from '~/modules/gateway/client/gatewayClient'
import { voiceAgentsQuery } from '~/modules/gateway/gatewayData'
import { agentStates } from '~/modules/gateway/states'
import { Bench } from './Bench'
import type { BenchProps } from './models'
import { useAttempt } from './useAttempt'
import { VoiceAgents } from './VoiceAgents'

/** Makes a voice agent to talk to. */
export function VoiceAgentBench({ settings }: BenchProps) {
  const { t, i18n } = useTranslation('gateway')
  const queryClient = useQueryClient()
  const attempt = useAttempt()
  // Compared with true because the settings are undefined while they load; no request goes out
  // until they have arrived. The notice about a missing service compares with false for the same
  // reason, so it does not flash up during loading.
  const { data: service } = useQuery({ ...voiceAgentsQuery, enabled: settings?.hasVoices === true })
  const [made, setMade] = useState<VoiceAgent>()
  const [isEntered, setEntered] = useState(false)
  // Picked and entered voice are separate fields, so ticking the checkbox and taking it back loses
  // neither of them.
  const { values, field, check, change, reset } = useForm(
    () => ({
      name: t('examples.agent', 'Reception'),
      description: '',
      picked: '',
      entered: '',
      language: i18n.language.slice(0, 2),
      agent_role: 'receptionist',
      first_message: t('examples.greeting', 'Good day! How can I help?'),
      agent_personality: t('examples.personality', 'Friendly and brief.'),
      stability: 0.5,
      similarity_boost: 0.75,
    }),
    (now) => {
      const noVoice = t('voiceAgent.voiceIdRequired', 'Please select or enter a voice ID')
      // Each rule gives false when the field is fine and a message when it is not. Only the voice
      // field on display can complain; otherwise the hidden one, being empty, would block the form
      // with an error nobody sees.
      return {
        name: !now.name.trim() && t('voiceAgent.nameRequiredShort', 'Agent name is required'),
        picked: !isEntered && !now.picked && noVoice,
        entered: isEntered && !now.entered.trim() && noVoice,
      }
    },
  )
  const submitVoiceAgent = () => {
    if (!check()) return
    // Taken before the request, because the toast needs the name after the form has been emptied.
    const name = values.name.trim()
    const { language, agent_role, stability, similarity_boost } = values
    void attempt.run(
      async () => {
        // Clears the agent of the last attempt first, so it is no longer handed to the list as the
        // new one while this request runs or if it fails.
        setMade(undefined)
        // Optional texts that are blank go as undefined, so a description of '  ' is left out of
        // what is asked for. The voice ID is trimmed only when typed; a picked one comes from the
        // service as it is.
        const { agent } = await createVoiceAgent({
          name,
          description: values.description.trim() || undefined,
          voice_id: isEntered ? values.entered.trim() : values.picked,
          language,
          agent_role,
          first_message: values.first_message.trim() || undefined,
          agent_personality: values.agent_personality.trim() || undefined,
          stability,
          similarity_boost,
        })
        // Puts the new agent into the list before the refetch below has finished.
        setMade(agent)
        // Begins again for the next one, without a word on the name that is empty by now.
        reset(...(Object.keys(values) as (keyof typeof values)[]))
        // Has to follow the reset, since the later change decides what the field holds: an empty
        // name, so that the next agent needs a name of its own.
        change({ name: '' })
        showToast({ title: t('voiceAgent.createdSuccessToast', 'Agent “{{name}}” created', { name }) })
        // Awaited, so the attempt counts as 'created' only after active queries under this key
        // have been fetched again. The list then holds the agent itself and `VoiceAgents` does not
        // show it twice.
        await queryClient.invalidateQueries({ queryKey: ['voice-agents'] })
      },
      { begins: 'creating', ends: 'created' },
    )
  }
  return (
    <Bench
      attempt={attempt}
      looks={agentStates}
      action={t('playground.create', 'Create agent')}
      onSubmit={submitVoiceAgent}
      missing={
        settings?.hasVoices === false
          ? t('missing.voices', 'No voice service is connected. Whoever runs this copy sets ELEVENLABS_API_KEY.')
          : undefined
      }
      fields={
        <>
          <TextField label={t('voiceAgent.name', 'Name')} maxLength={80} {...field('name')} />
          <TextField label={t('voiceAgent.description', 'Description')} maxLength={500} {...field('description')} />
          {isEntered ? (
            <TextField label={t('voiceAgent.voiceId', 'Voice ID')} maxLength={64} {...field('entered')} />
          ) : (
            <Select
              label={t('playground.voice', 'Voice')}
              options={(service?.voices ?? []).map(({ id, name, about }) => ({ value: id, label: name, note: about }))}
              {...field('picked')}
            />
          )}
          <Checkbox label={t('voiceAgent.enter', 'Enter the ID of a voice')} value={isEntered} onChange={setEntered} />
          <Select
            label={t('playground.language', 'Language')}
            options={languageOptions(i18n.language)}
            {...field('language')}
          />
          <Select
            label={t('voiceAgent.role', 'Role')}
            options={[
              { value: 'receptionist', label: t('voiceAgent.receptionist', 'Answers calls') },
              { value: 'support', label: t('voiceAgent.support', 'Helps customers') },
              { value: 'sales', label: t('voiceAgent.sales', 'Sells') },
            ]}
            {...field('agent_role')}
          />
          <TextField
            label={t('voiceAgent.firstMessage', 'First message')}
            maxLength={400}
            {...field('first_message')}
          />
          <Textarea
            label={t('voiceAgent.personality', 'Personality')}
            maxLength={2000}
            {...field('agent_personality')}
          />
          <Slider max={1} step={0.05} label={t('voiceAgent.stability', 'Stability')} {...field('stability')} />
          <Slider
            max={1}
            step={0.05}
            label={t('voiceAgent.similarity', 'Similarity to the voice')}
            {...field('similarity_boost')}
          />
        </>
      }
    >
      <VoiceAgents agents={service?.data ?? []} made={made} greeting={values.first_message} />
    </Bench>
  )
}
