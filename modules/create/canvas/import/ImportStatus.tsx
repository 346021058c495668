/*
 * Shows a small floating panel with the file's name, a progress bar and the page being read.
 */
import { useTranslation } from 'react-i18next'
import { Progress } from '~/shared/ui/Progress'
import type { Reading } from './useImportPages'

/** How far the file that is being read has come. Work goes on meanwhile. */
export function ImportStatus({ name, number, count }: Reading) {
  // The page in hand doesn't count as done: page 1 of 4 puts the bar at 0, page 4 at 0.75.
  const { t } = useTranslation('editor')
  return (
    <output className="absolute bottom-18 left-1/2 z-sticky grid w-72 -translate-x-1/2 gap-2 rounded-lg border bg-card px-4 py-3 text-sm shadow-md">
      <span className="truncate font-medium">{t('import.importing', 'Importing {{name}}', { name })}</span>
      <Progress label={t('projects:import.progress', 'Import')} value={(number - 1) / count} />
      <span className="text-xs text-muted-foreground">
        {t('projects:import.page', 'Reading page {{number}} of {{count}}', { number, count })}
      </span>
    </output>
  )
}
