import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { languageOptions } from '~/packages/core/languages/languageOptions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Slider } from '~/shared/ui/Slider'
import { Tabs } from '~/shared/ui/Tabs'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { agentConfig, agentForm, agentRoles } from './voiceAgent'
import { useAgentKnowledgeFolders, useVenueChoices, useVoices, type VoiceAgent } from './voiceAgentsData'

type Props = { agent?: VoiceAgent; onSaved: (agentId: string) => void; onClose: () => void }
type Step = 'basics' | 'voice' | 'words'

/** Makes or changes a voice that answers calls: what it is there for, how it sounds, and what it says. */
export function VoiceAgentDialog({ agent, onSaved, onClose }: Props) {
  const { t, i18n } = useTranslation('comms')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const [agentId] = useState(() => agent?.id ?? crypto.randomUUID())
  const [step, setStep] = useState<Step>('basics')
  const [takenName, setTakenName] = useState<string>()
  const [activeCalls, setActiveCalls] = useState(0)
  const form = useForm(
    () => agentForm(agent, i18n.language.slice(0, 2)),
    ({ name }) => ({
      name:
        (!name.trim() && t('voiceAgent.nameless', 'Enter a name')) ||
        (name.trim() === takenName && t('voiceAgent.nameTaken', 'An agent with this name already exists')),
    }),
  )
  const { values, field, change, check } = form
  const folders = useAgentKnowledgeFolders(agent?.id)
  const { data: venues = [] } = useVenueChoices()
  const { data: service } = useVoices()
  const languages = languageOptions(i18n.language)

  const save = useMutation({
    mutationFn: () =>
      callFunction('voice-agents', { action: 'keep', workspaceId, agentId, config: agentConfig(values) }),
    onSuccess: async (answer) => {
      if (answer.activeCalls) return setActiveCalls(answer.active_call_count ?? 1)
      if (answer.isNameTaken) {
        setTakenName(values.name.trim())
        return setStep('basics')
      }
      await queryClient.invalidateQueries({ queryKey: ['voice-agents-page'] })
      onSaved(agentId)
      return onClose()
    },
    meta: { failureTitle: t('voiceAgent.notSaved', 'The agent could not be saved') },
  })
  const translate = useMutation({
    mutationFn: () =>
      callFunction(
        'translate-greeting',
        { text: values.first_message, targetLanguage: values.language },
        'translatedText',
      ),
    onSuccess: (first_message) => {
      change({ first_message })
      const langName = languages.find(({ value }) => value === values.language)?.label ?? values.language
      showToast({ title: t('voiceAgent.greetingTranslated', 'Greeting translated to {{langName}}', { langName }) })
    },
    onError: () =>
      showToast({
        kind: 'error',
        title: t('voiceAgent.translateFailed', 'Failed to translate greeting. Please translate it manually.'),
      }),
    meta: { tellsFailure: true },
  })

  function submit() {
    setActiveCalls(0)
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
          <p role="alert" className="text-sm text-red-text">
            {t('voiceAgent.activeCalls', {
              count: activeCalls,
              defaultValue_one: 'This agent is on {{count}} call. Change it once that is over',
              defaultValue_other: 'This agent is on {{count}} calls. Change it once they are over',
            })}
          </p>
        )}
        {step === 'basics' && (
          <>
            <TextField {...field('name')} required label={t('voiceAgent.name', 'Name')} />
            <TextField {...field('description')} label={t('voiceAgent.description', 'Description')} />
            <Select
              {...field('agent_role')}
              label={t('voiceAgent.role', 'What it is there for')}
              options={agentRoles.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
            />
            {values.agent_role === 'reservations' && (
              <Select
                {...field('reservation_venue_id')}
                label={t('voiceAgent.venue', 'Venue whose tables it books')}
                options={venues.map(({ id, name }) => ({ value: id, label: name }))}
              />
            )}
          </>
        )}
        {step === 'voice' && (
          <>
            {service?.isConnected === false ? (
              <p className="text-sm text-muted-foreground">
                {t(
                  'voiceAgent.notConnected',
                  'The voice service is not connected. Whoever runs Zorvex sets ELEVENLABS_API_KEY. The agent is kept meanwhile, and can be tried in writing',
                )}
              </p>
            ) : (
              <Combobox
                {...field('voice_id')}
                label={t('voiceAgent.voice', 'Voice')}
                options={(service?.voices ?? []).map(({ id, name, about }) => ({
                  value: id,
                  label: name,
                  note: about,
                }))}
              />
            )}
            <Select {...field('language')} label={t('voiceAgent.language', 'Main language')} options={languages} />
            <MultiSelect
              {...field('languages')}
              label={t('voiceAgent.languages', 'Other languages')}
              options={languages.filter(({ value }) => value !== values.language)}
            />
            <Slider {...field('stability')} max={1} step={0.05} label={t('voiceAgent.stability', 'Steadiness')} />
            <Slider
              {...field('similarity_boost')}
              max={1}
              step={0.05}
              label={t('voiceAgent.similarity', 'Likeness to the voice')}
            />
          </>
        )}
        {step === 'words' && (
          <>
            <Textarea {...field('first_message')} maxLength={400} label={t('voiceAgent.greeting', 'Greeting')} />
            <div>
              <Button
                size="sm"
                loading={translate.isPending}
                disabled={!values.first_message.trim()}
                onClick={() => translate.mutate()}
              >
                {t('voiceAgent.translate', 'Translate to the main language')}
              </Button>
            </div>
            <Textarea
              {...field('agent_personality')}
              maxLength={2000}
              label={t('voiceAgent.personality', 'Manner')}
              help={t('voiceAgent.personalityHelp', 'How it speaks, and what it should know of you')}
            />
            <Slider
              {...field('confidence_threshold')}
              max={1}
              step={0.05}
              label={t('voiceAgent.confidence', 'How sure it must be before it answers')}
            />
            {folders.length > 0 && (
              <p className="text-sm text-muted-foreground">
                {t('voiceAgent.folders', 'Its numbers answer from {{folders}}', {
                  folders: new Intl.ListFormat(i18n.language).format(folders.map(({ name }) => name)),
                })}
              </p>
            )}
          </>
        )}
      </div>
    </Dialog>
  )
}
