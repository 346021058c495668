import { LoaderCircle } from 'lucide-react'
import { useState, type DragEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { importable, sheetEndings } from '~/modules/exchange/services/importing/importTypes'
import { useImportFile } from '~/modules/exchange/services/importing/useImportFile'
import { classes } from '~/shared/ui/classes'
import { importTile } from './editorTiles'
import { StartTile, tileFrame } from './StartTile'

/** The last tile: takes a file that another program has made, chosen or dropped. */
export function ImportTile({ folder }: { folder?: string }) {
  const { t } = useTranslation('projects')
  const [isOver, setOver] = useState(false)
  const { importFile, isImporting } = useImportFile({ folder })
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
        isOver && 'border-primary ring-2 ring-primary',
      )}
    >
      <StartTile tile={importTile} />
      {isImporting && (
        <span className="absolute inset-0 flex items-center justify-center bg-card/70">
          <LoaderCircle size={20} className="animate-spin" aria-hidden />
        </span>
      )}
      <input
        type="file"
        accept={`${importable},${sheetEndings}`}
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
