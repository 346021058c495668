import { useTranslation } from '~/packages/core/languages/useTranslation'
import { stageNames } from './recruitment'

/** What a stage is called here. Those that the workspace named itself keep their name. */
export function useStageName() {
  const { t } = useTranslation('recruitment')
  return (name: string) => {
    const known = stageNames[name]
    return known ? t(known.key, known.english) : name
  }
}
