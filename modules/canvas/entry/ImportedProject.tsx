import { FileWarning } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useSearchParams } from 'react-router'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { importProblemText } from '~/modules/exchange/services/importing/importProblems'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ImportOverlay } from './importing/ImportOverlay'
import { ImportProgress } from './importing/ImportProgress'
import { MissingPictures } from './importing/MissingPictures'
import { type KeptImport, useImportedProject } from './importing/useImportedProject'

/** Makes a design of the file that was chosen last, of one in the library or of one that was kept for it, and opens it. */
export function ImportedProject({ kept }: { kept?: KeptImport }) {
  const { t } = useTranslation('projects')
  const navigate = useNavigate()
  const isTemplate = useSearchParams()[0].get('as') === 'template'
  const { kind, reading, asked, problem, isError, retry, stop } = useImportedProject(kept)
  if (!problem && !isError) {
    const title = kind === 'idml' ? t('i18n.idmlImport', 'IDML import') : t('import.title', 'File import')
    return (
      <>
        <OpeningEditor />
        <ImportOverlay title={asked ? t('import.missingTitle', 'Missing images') : title} onClose={stop}>
          {asked ? <MissingPictures names={asked.names} onDone={asked.answer} /> : <ImportProgress reading={reading} />}
        </ImportOverlay>
      </>
    )
  }
  const words = isError
    ? {
        title: isTemplate
          ? t('import.templateNotStored', 'The template could not be saved')
          : t('import.designNotStored', 'The design could not be saved'),
        text: t('import.kept', 'Its pages are still here. Check your connection, then try again.'),
      }
    : {
        title: t('import.failed', 'The file could not be imported'),
        text:
          !problem || problem === 'nothing'
            ? t('import.nothing', 'There is no file to import.')
            : importProblemText(problem),
      }
  return (
    <OpeningEditor>
      <EmptyState
        icon={FileWarning}
        {...words}
        actions={
          <>
            <Button onClick={() => void navigate(isTemplate ? '/create/templates' : '/create/projects?new=import')}>
              {t('import.other', 'Choose another file')}
            </Button>
            {(isError || problem === 'not stored') && (
              <Button variant="primary" onClick={retry}>
                {t('common:tryAgain', 'Try again')}
              </Button>
            )}
          </>
        }
      />
    </OpeningEditor>
  )
}
