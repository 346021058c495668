/*
 * Renders the greeting, the manner and the confidence threshold of an agent, and names the
 * knowledge folders behind its numbers. Typed text goes straight into the shared form. The
 * translate button sends the current greeting and main language to a backend function and puts the
 * answer back into the same form, so a translation is stored only when the whole agent is saved.
 */
import { useMutation } from '@tanstack/react-query'
import { languageOptions } from '~/packages/core/languages/languageOptions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { Slider } from '~/shared/ui/Slider'
import { Textarea } from '~/shared/ui/Textarea'
import type { AgentFormState } from './voiceAgent'
import { useAgentKnowledgeFolders } from './voiceAgentsData'

/** What an agent says, and where it knows it from. */
export function AgentWords({ form, agentId }: { form: AgentFormState; agentId: string | undefined }) {
  const { t, i18n } = useTranslation('comms')
  const { values, field, change } = form
  // The folders hang on the numbers that use the agent, not on the form. Without an agent id the
  // query does not run, the list stays empty and the line below is left out.
  const folders = useAgentKnowledgeFolders(agentId)
  const translate = useMutation({
    mutationFn: () => {
      // Both values come from the form as it stands, so a main language that was just picked
      // counts before it is saved. The button is disabled for a greeting of nothing but spaces.
      const asked = { text: values.first_message, targetLanguage: values.language }
      return callFunction('translate-greeting', asked, 'translatedText')
    },
    onSuccess: (first_message) => {
      // This replaces the greeting that the person wrote. When the request fails the form is not
      // touched, so the original text remains.
      change({ first_message })
      const languages = languageOptions(i18n.language)
      // The toast names the language in the language of the interface, and falls back to the bare
      // code when the options do not have it.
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
  return (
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
  )
}
