import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import type { LegacyWorkspace } from './migrationData'

/** What people read before they have a workspace brought over. */
export function useWhatComesAlong() {
  const { t } = useTranslation('migration')
  const { formatNumber } = useLocaleFormat()
  return ({ folders, files }: LegacyWorkspace): string =>
    folders === null || files === null
      ? t('comes.all', 'Its folders and files come along. You can go on working meanwhile.')
      : t('comes.counted', 'Folders: {{folders}}. Files: {{files}}. You can go on working while they come over.', {
          folders: formatNumber(folders),
          files: formatNumber(files),
        })
}
