import { LoaderCircle, Upload } from 'lucide-react'
import { useState, type DragEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { importable } from '~/modules/exchange/services/importing/importTypes'
import { useImportFile } from '~/modules/exchange/services/importing/useImportFile'
import { classes } from '~/shared/ui/classes'
import { tileFrame } from './StartTile'

/** The last tile: takes a file that another program has made, chosen or dropped. */
export function ImportTile() {
  const { t } = useTranslation('projects')
  const [isOver, setOver] = useState(false)
  const { importFile, isImporting } = useImportFile()
  const Icon = isImporting ? LoaderCircle : Upload
  const drag = (isNowOver: boolean) => (event: DragEvent) => {
    event.preventDefault()
    setOver(isNowOver)
  }
  const take = (files: FileList | null) => {
    const file = files?.[0]
    if (file && !isImporting) importFile(file)
  }
  return (
    <label
      className={classes(
        tileFrame,
        'relative cursor-pointer has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-ring',
      )}
    >
      <span
        className={classes(
          'flex h-28 items-center justify-center rounded-md border border-dashed',
          isOver ? 'border-primary bg-primary-soft text-primary-text' : 'border-input text-muted-foreground',
        )}
      >
        <Icon size={20} className={classes(isImporting && 'animate-spin')} aria-hidden />
      </span>
      <span className="block px-1 pt-2.5 pb-1">
        <span className="block truncate text-sm font-medium">{t('start.import', 'Import a file')}</span>
        <span className="block text-xs text-muted-foreground">
          {t('start.importKinds', 'Word, PDF, slides, pictures')}
        </span>
      </span>
      <input
        type="file"
        accept={importable}
        aria-label={t('start.import', 'Import a file')}
        onChange={(event) => {
          take(event.target.files)
          event.target.value = ''
        }}
        onDragOver={drag(true)}
        onDragLeave={drag(false)}
        onDrop={(event) => {
          drag(false)(event)
          take(event.dataTransfer.files)
        }}
        className="absolute inset-0 cursor-pointer opacity-0"
      />
    </label>
  )
}
