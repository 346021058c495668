/*
 * Renders the voice and language part of the agent form, bound to the form state that the parent
 * owns. The voice list comes from a query and decides whether a voice can be picked or a notice
 * about missing settings is shown. The chosen main language in turn narrows the choice of the
 * other languages.
 */
import { voiceSettings } from '~/modules/phones/services/calls/telephonySettings'
import { languageOptions } from '~/packages/core/languages/languageOptions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MissingSettings } from '~/shared/connections/MissingSettings'
import { Combobox } from '~/shared/ui/Combobox'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { Select } from '~/shared/ui/Select'
import { Slider } from '~/shared/ui/Slider'
import type { AgentFormState } from './voiceAgent'
import { useVoices } from './voiceAgentsData'

/** How an agent sounds, and in which languages. */
export function AgentVoice({ form: { values, field } }: { form: AgentFormState }) {
  const { t, i18n } = useTranslation('comms')
  // Only an explicit `false` brings up the notice. While the answer is loading or has failed,
  // `service` is undefined and the voice picker shows with no options. The notice leaves
  // `voice_id` in the form untouched.
  const { data: service } = useVoices()
  // One list serves both language controls. With 'de' as the main language, 'de' is left out of
  // the options for the others, so it is not offered twice.
  const languages = languageOptions(i18n.language)
  return (
    <>
      {service?.isConnected === false ? (
        <div>
          <p className="text-sm">
            {t(
              'voiceAgent.withoutVoice',
              'Agents cannot speak yet. The voice you choose is kept, and you can try the agent in writing.',
            )}
          </p>
          <MissingSettings settings={voiceSettings} />
        </div>
      ) : (
        <Combobox
          {...field('voice_id')}
          label={t('voiceAgent.voice', 'Voice')}
          options={(service?.voices ?? []).map(({ id, name, about }) => ({ value: id, label: name, note: about }))}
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
  )
}
