/*
 * Leads a person from choosing a source to an imported agreement, as a dialog with one step at a
 * time. Files from the computer, the library, a drive or a workspace template all pass through
 * goOn, which checks the ending, fills in name and format and moves to 'confirm'. There the file
 * is previewed, and bringIn hands it to onImport, with 'processing' as the step meanwhile. A
 * failed or declined import returns to 'confirm' with the file, name and format kept.
 */
import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { DriveImportDialog } from '~/modules/files/services/drives/DriveImportDialog'
import { LibraryPicker } from '~/modules/files/services/drives/LibraryPicker'
import type { DriveType } from '~/packages/core/drives/driveFile'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { jsonObject } from '~/packages/db/jsonObject'
import { byRelevance } from '~/shared/documents/templateRelevance'
import { failureText } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { AgreementPages } from './AgreementPages'
import { ImportSources } from './ImportSources'
import { platformFile, platformTemplates, type AgreementImport, type PlatformTemplate } from './importAgreement'
import { agreementFiles, formatsOf, type AgreementFormat } from './readAgreement'

type Props = {
  /** Nothing where the person would rather not go on. */
  onImport: (wish: AgreementImport) => Promise<string | undefined>
  /**
   * Called after onImport has given a non-empty string, and not when it gave nothing or threw.
   */
  onImported: () => void
  onClose: () => void
}

/**
 * The drive types are steps themselves, which is why setStep can be passed as it is to onDrive.
 */
type Step = 'sources' | 'library' | 'platform-templates' | 'confirm' | 'processing' | DriveType

/** Brings an agreement in from wherever it lies, and shows it before it is kept. */
export function TemplateImportDialog({ onImport, onImported, onClose }: Props) {
  const { t } = useTranslation('esignature')
  const [step, setStep] = useState<Step>('sources')
  const [file, setFile] = useState<File>()
  const [name, setName] = useState('')
  // Holds back the message about a missing name until the first try to import.
  const [isTried, setTried] = useState(false)
  const [format, setFormat] = useState<AgreementFormat>('pages')
  const chooser = useRef<HTMLInputElement>(null)
  // Takes the first file of a list and ignores the rest. An empty list, as from a closed file
  // chooser, changes nothing.
  const goOn = ([chosen]: (File | undefined)[]) => {
    if (!chosen) return
    // The same list fills the accept attribute of the input, but that is a mere hint to the
    // browser, and files from the library or a drive don't pass through the input at all. Entries
    // without a leading dot are skipped, as they are no endings. The name is put in lower case
    // first, so 'Lease.PDF' matches an entry '.pdf'.
    if (
      !agreementFiles.split(',').some((ending) => ending.startsWith('.') && chosen.name.toLowerCase().endsWith(ending))
    ) {
      return showToast({ kind: 'error', title: t('otherFile', 'Choose a PDF, a Word file or a web page') })
    }
    setFile(chosen)
    // Takes off the last ending alone: 'Lease v1.2.pdf' becomes 'Lease v1.2'.
    setName(chosen.name.replace(/\.\w+$/, ''))
    // The first format on offer is the preset, and 'text' stands in where none is offered. This
    // also replaces a format picked for an earlier file.
    setFormat(formatsOf(chosen)[0] ?? 'text')
    setStep('confirm')
  }
  // A picker may close right after handing over its file. By then goOn has asked for 'confirm',
  // and the updater sees that step and keeps it; setting 'sources' directly would throw the person
  // back to the start.
  const toSources = () => setStep((now) => (now === 'confirm' ? now : 'sources'))
  const bringIn = async () => {
    setTried(true)
    // A name of blanks counts as none. The step stays 'confirm', and the field now shows its
    // problem because isTried is set.
    if (!file || !name.trim()) return
    setStep('processing')
    try {
      // Nothing returned means that the person declined, so this goes back without an error
      // message.
      if (await onImport({ name: name.trim(), description: '', file, format })) onImported()
      else setStep('confirm')
    } catch (error) {
      console.error('Import error:', error)
      showToast({
        kind: 'error',
        title: failureText(error) || t('templateImport.importFailed', 'Failed to import template'),
      })
      // Leaving 'processing' makes the form and the buttons usable again for another try.
      setStep('confirm')
    }
  }
  // The pickers take the place of this dialog instead of opening on top of it. The component stays
  // mounted meanwhile, so its state outlasts the change.
  if (step === 'library') {
    const failureTitle = t('templateImport.damDownloadFailed', 'Could not load the selected file from your library.')
    return <LibraryPicker isSingle failureTitle={failureTitle} onFiles={goOn} onClose={toSources} />
  }
  if (step === 'google-drive' || step === 'dropbox' || step === 'onedrive') {
    return <DriveImportDialog drive={step} onFiles={goOn} onClose={toSources} />
  }
  // 'processing' counts as confirming, so the form and preview stay in view during the import.
  // They are inert then, and the button for another source is disabled, so the input can't be
  // changed there while the import runs.
  const isConfirming = step === 'confirm' || step === 'processing'
  // The choice between text and pages appears where a file offers more than one format; otherwise
  // the preset from goOn holds.
  const formats = file ? formatsOf(file) : []
  return (
    <Dialog
      size={isConfirming ? 'lg' : 'md'}
      title={t('importTemplate', 'Import agreement')}
      text={
        step === 'sources' ? t('importText', 'You send it again and again, and place its fields only once.') : undefined
      }
      isFilled={isConfirming}
      onClose={onClose}
      action={
        isConfirming
          ? { label: t('importIt', 'Import'), loading: step === 'processing', onClick: () => void bringIn() }
          : undefined
      }
      footer={
        step !== 'sources' && (
          <Button variant="ghost" disabled={step === 'processing'} onClick={() => setStep('sources')}>
            {t('otherSource', 'Choose another')}
          </Button>
        )
      }
    >
      <input
        ref={chooser}
        type="file"
        hidden
        accept={agreementFiles}
        aria-label={t('sources.local', 'From this computer')}
        onChange={({ target }) => {
          // The files are copied into an array before the value is cleared, since clearing empties
          // the input's list. Without the clearing, choosing the same file again would fire no
          // change event.
          goOn([...(target.files ?? [])])
          target.value = ''
        }}
      />
      {step === 'sources' && (
        <ImportSources
          onLocal={() => chooser.current?.click()}
          onLibrary={() => setStep('library')}
          onPlatform={() => setStep('platform-templates')}
          onDrive={setStep}
        />
      )}
      {step === 'platform-templates' && <PlatformTemplates onChoose={(chosen) => goOn([chosen])} />}
      {isConfirming && file && (
        <div className="grid gap-4" inert={step === 'processing'}>
          <TextField
            required
            label={t('templateName', 'Name')}
            value={name}
            onChange={setName}
            autoComplete="off"
            problem={
              isTried && !name.trim() ? t('templateImport.provideName', 'Please provide a template name') : undefined
            }
          />
          {formats.length > 1 && (
            <SegmentedRadioGroup
              label={t('importAs', 'Import as')}
              value={format}
              onChange={setFormat}
              options={[
                { value: 'text', label: t('asText', 'Text that you can change') },
                { value: 'pages', label: t('asPages', 'Pages as they are') },
              ]}
            />
          )}
          <div className="max-h-[50dvh] overflow-y-auto rounded-md border bg-muted p-4">
            <AgreementPages key={format} file={file} format={format} />
          </div>
        </div>
      )}
    </Dialog>
  )
}

/** The workspace's own templates of business documents: contracts first, and the others once somebody asks for them. */
function PlatformTemplates({ onChoose }: { onChoose: (file: File) => void }) {
  const { t } = useTranslation('esignature')
  const workspaceId = useWorkspaceId()
  const { branding } = useWorkspaceBranding()
  const { settings } = useWorkspaceSettings()
  const today = useToday()
  const [showsAll, setShowsAll] = useState(false)
  // The last part of the key keeps this result apart from other lists of the workspace's templates
  // cached under the same first parts.
  const query = useQuery({
    queryKey: ['proposal-templates', workspaceId, 'to sign'],
    // The signal lets the request be given up when the query is cancelled.
    queryFn: ({ signal }) => platformTemplates(workspaceId, signal),
  })
  // Turns the template into a File with the workspace's branding, its company details and today's
  // date. From there it goes the same way as a file from the computer, through the check of its
  // ending and the preview.
  const choose = (template: PlatformTemplate) =>
    onChoose(platformFile(template, { branding, company: jsonObject(settings.company_details), today }))
  return (
    <QueryView
      query={query}
      size="panel"
      errorTitle={t('templatesFailed', 'Templates could not be loaded')}
      empty={<EmptyState size="panel" title={t('noPlatformTemplates', 'No document templates yet')} />}
    >
      {(templates) => {
        // The sorting works on a category, so template_type is handed over under that name.
        const { fitting, others } = byRelevance('contract', templates, ({ template_type, ...template }) => ({
          ...template,
          category: template_type,
        }))
        // Once all are shown, the others follow after the fitting ones and the button goes away.
        // It is also left out where there are no others to show.
        return (
          <>
            <ul className="-mx-2">
              {[...fitting, ...(showsAll ? others : [])].map((template) => (
                <li key={template.id}>
                  <button
                    type="button"
                    onClick={() => choose(template)}
                    className="w-full rounded-md px-2 py-2 text-start text-sm hover:bg-hover"
                  >
                    <span className="block font-medium">{template.name}</span>
                    {template.description && (
                      <span className="block truncate text-xs text-muted-foreground">{template.description}</span>
                    )}
                  </button>
                </li>
              ))}
            </ul>
            {!showsAll && others.length > 0 && (
              <Button variant="ghost" onClick={() => setShowsAll(true)}>
                {t('showAll', 'Show all')}
              </Button>
            )}
          </>
        )
      }}
    </QueryView>
  )
}
