import { useDeferredValue } from 'react'
import { useTranslation } from 'react-i18next'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'
import type { FileImport } from './fileImport'

/** How far the file that is being read has come. Work goes on meanwhile, and is never held up by this. */
export function ImportStatus({ importing }: Pick<FileImport, 'importing'>) {
  const { t } = useTranslation('editor')
  const progress = useDeferredValue(useObservable(importing))
  if (!progress) return null
  const { name, percent, message, stop } = progress
  return (
    <output className="absolute bottom-18 left-1/2 z-sticky grid w-72 -translate-x-1/2 gap-2 rounded-lg border bg-card px-4 py-3 text-sm shadow-md">
      <span className="truncate font-medium">{t('import.importing', 'Importing {{name}}', { name })}</span>
      <Progress label={t('projects:import.progress', 'Import')} value={percent / 100} />
      <span className="flex items-center justify-between gap-2 text-xs text-muted-foreground">
        {message}
        {stop && (
          <Button size="sm" variant="ghost" onClick={stop}>
            {t('common:cancel', 'Cancel')}
          </Button>
        )}
      </span>
    </output>
  )
}
