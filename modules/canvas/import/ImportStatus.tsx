import { useDeferredValue } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { WorkStatus } from '~/shared/editor/frame/WorkStatus'
import { useObservable } from '~/shared/editor/observable'
import type { FileImport } from './fileImport'

/** How far the file that is being read has come. Work goes on meanwhile, and is never held up by this. */
export function ImportStatus({ importing }: Pick<FileImport, 'importing'>) {
  const { t } = useTranslation('editor')
  const progress = useDeferredValue(useObservable(importing))
  if (!progress) return null
  const { name, percent, message, stop } = progress
  return (
    <WorkStatus
      title={t('import.importing', 'Importing {{name}}', { name })}
      label={t('projects:import.progress', 'Import')}
      value={percent / 100}
      text={message}
      stop={stop}
    />
  )
}
