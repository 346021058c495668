import { Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { importable, sheetEndings } from '~/modules/exchange/services/importing/importTypes'
import { useImportFile } from '~/modules/exchange/services/importing/useImportFile'
import { chooseFile } from '~/shared/files/chooseFile'
import { FileDrop } from '~/shared/ui/FileDrop'
import { nextPart } from '~/packages/core/boot/promptPart'
import { FigmaMark } from './figma/FigmaMark'
import { importSources } from './importSources'
import { ImportSourceEntry } from './ImportSourceEntry'

const FigmaImport = nextPart(() => import('./figma/FigmaImport').then((file) => file.FigmaImport))

type Props = {
  folder?: string
  isOnline: boolean
  isTemplate?: boolean
  /** In which the template lands. */
  collection?: string
  startsWithFigma?: boolean
  onClose: () => void
}

/** Where a project can come from: a file of this device, of any kind that is listed. */
export function ImportTab({ isOnline, startsWithFigma = false, onClose, ...place }: Props) {
  const { t } = useTranslation('projects')
  const [isFigma, setFigma] = useState(startsWithFigma)
  const { importFile, isImporting } = useImportFile({ ...place, onTaken: onClose, onFigma: () => setFigma(true) })
  const isOff = !isOnline || isImporting
  if (isFigma) {
    return (
      <Suspense>
        <FigmaImport {...place} onTaken={onClose} onBack={() => setFigma(false)} />
      </Suspense>
    )
  }
  return (
    <div className="grid gap-4">
      <FileDrop
        label={t('start.import', 'Import a file')}
        hideLabel
        accept={`${importable},${sheetEndings}`}
        disabled={isOff}
        onFiles={([file]) => file && importFile(file)}
      />
      <ul className="grid gap-2 sm:grid-cols-2">
        {importSources.map(({ id, icon: Icon, label, description, accept }) => (
          <li key={id}>
            <ImportSourceEntry
              icon={<Icon size={18} aria-hidden />}
              label={t(label.key, label.english)}
              description={t(description.key, description.english)}
              supported
              disabled={isOff}
              onClick={() => chooseFile(accept, importFile)}
            />
          </li>
        ))}
        <li>
          <ImportSourceEntry
            icon={<FigmaMark />}
            label="Figma"
            description={t('sources.figmaText', 'Frames of a file, by its link')}
            supported
            disabled={isOff}
            onClick={() => setFigma(true)}
          />
        </li>
      </ul>
    </div>
  )
}
