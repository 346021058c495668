import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import type { SuggestionSource } from './CaretSuggestions'

/** The people of the workspace, after "@". */
export function usePeopleSuggestions(): SuggestionSource {
  const { t } = useTranslation('writing')
  const people = useWorkspacePeople()
  return {
    sign: '@',
    label: t('people', 'People'),
    options: people.map(({ id, name, url, keywords }) => ({ value: id, label: name, keywords, face: { url } })),
  }
}
