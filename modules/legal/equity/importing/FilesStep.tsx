import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { refusedWords } from '~/packages/db/backendError'
import { Button } from '~/shared/ui/Button'
import { FileDrop } from '~/shared/ui/FileDrop'
import type { OpenedFile } from './checkedImport'
import { openFiles } from './importingData'

type Props = { onOpened: (files: OpenedFile[]) => void; onBack?: () => void }

export function FilesStep({ onOpened, onBack }: Props) {
  const { t } = useTranslation('equity')
  const open = useMutation({
    mutationFn: openFiles,
    onSuccess: (files) => files.length > 0 && onOpened(files),
    meta: { tellsFailure: true },
  })
  const problem = open.isError
    ? refusedWords(open.error, t('move.unreadable', 'A file could not be read. Save it as CSV and try again'))
    : open.data?.length === 0
      ? t('move.noRows', 'There are no rows below the names of the columns')
      : undefined
  return (
    <div className="grid max-w-form gap-4">
      <FileDrop
        multiple
        label={t('move.drop', 'The files of your former system')}
        help={t('move.dropHelp', 'Holders, shares, grants and transactions as CSV, XLSX or ODS, all at once')}
        accept=".csv,.tsv,.txt,.xlsx,.xls,.ods,text/csv"
        maxBytes={50 * 1024 * 1024}
        disabled={open.isPending}
        problem={problem}
        onFiles={(files) => open.mutate(files)}
      />
      {onBack && (
        <div>
          <Button onClick={onBack}>{t('move.toKinds', 'Back')}</Button>
        </div>
      )}
    </div>
  )
}
