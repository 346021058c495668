import { languageOfTag } from '~/packages/core/languages/formats'
import { matchLanguage } from '~/packages/core/languages/matchLanguage'
import { languageName } from '~/packages/core/languages/languageName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { Select } from '~/shared/ui/Select'

/** As its author wrote it. */
const original = 'original'

/** In which language a template is shown and begun: the person's own, if it is there, until they choose another one. */
export function useTemplateLanguage({ languages = [] }: Pick<CanvasTemplate, 'languages'>, wanted: string | undefined) {
  const { i18n } = useTranslation('templates')
  const found = matchLanguage([wanted ?? languageOfTag(i18n.language)], languages)
  return found && languages.includes(found) ? found : original
}

type Props = { languages: string[]; value?: string; onChange: (language: string) => void }

export function LanguageChoice({ languages, value = original, onChange }: Props) {
  const { t } = useTranslation('templates')
  return (
    <Select
      label={t('language', 'Language')}
      value={value}
      onChange={onChange}
      options={[
        { value: original, label: t('asWritten', 'As written') },
        ...languages.map((code) => ({ value: code, label: languageName(code) })),
      ]}
    />
  )
}
