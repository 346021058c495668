import { useMutation } from '@tanstack/react-query'
import {
  ChevronDown,
  Copy,
  Download,
  FileInput,
  FilePlus2,
  Files,
  FileSearch,
  History,
  LayoutTemplate,
  LibraryBig,
  Printer,
  Ruler,
  Save,
} from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { docsProjectService } from '~/shared/editor/projects/docsProjectService'
import { nameOfCopy } from '~/modules/create/services/projects/nameOfCopy'
import { useExport } from '~/modules/documents/export/useExport'
import { useSendToSign } from '~/modules/documents/export/useSendToSign'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { wordEndings } from '~/modules/exchange/services/importing/importTypes'
import { useImportFile } from '~/modules/exchange/services/importing/useImportFile'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useObservable } from '~/shared/editor/observable'
import { showToast } from '~/shared/ui/showToast'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { Popover } from '~/shared/ui/Popover'
import { LibraryImportDialog } from './LibraryImportDialog'
import { MyDocumentsDialog } from './MyDocumentsDialog'
import { PageSetup } from './PageSetup'
import { RibbonButton } from './RibbonButton'
import { RibbonGroup } from './RibbonGroup'
import { useKeepTools } from './useKeepTools'

/** Makes a copy of the open document with all that is written in it, and opens that. */
function useDuplicate() {
  const { t } = useTranslation('projects')
  const navigate = useNavigate()
  const { project, name, session } = useDocumentEditor()
  const [id, setId] = useState(() => crypto.randomUUID())
  return useMutation({
    mutationFn: async () => {
      showToast({ kind: 'info', title: t('duplicate.inProgress', 'Making a copy…') })
      if ((await session.saveDocument('autosave')) === false) throw new Error('The document could not be saved first')
      const copyName = await nameOfCopy(name, project.workspace_id)
      return docsProjectService.duplicate({ id, copy_of: project.id, name: copyName })
    },
    onSuccess: (copy) => {
      setId(crypto.randomUUID())
      showToast({ title: t('duplicate.success', 'Copy created') })
      void navigate(`/create/document-editor?id=${copy.id}`)
    },
    meta: { failureTitle: t('duplicate.error', "Couldn't create a copy") },
  })
}

/** Brings a Word file in as a document of its own, and opens that. */
function ImportFileButton() {
  const { t } = useTranslation('editor')
  const field = useRef<HTMLInputElement>(null)
  const { importFile, isImporting } = useImportFile()
  return (
    <>
      <RibbonButton
        icon={FileInput}
        label={t('menu.importFile', 'Import file…')}
        disabled={isImporting}
        onClick={() => field.current?.click()}
      />
      <input
        ref={field}
        type="file"
        hidden
        accept={wordEndings}
        onChange={({ target }) => {
          if (target.files?.[0]) importFile(target.files[0])
          target.value = ''
        }}
      />
    </>
  )
}

/** What can be done with the document as a whole. */
export function FileTab() {
  const { t } = useTranslation('editor')
  const navigate = useNavigate()
  const { project, session, isStored, isGuest, showVersions } = useDocumentEditor()
  const offersExport = project.can_export !== false
  const { forms, print } = useExport()
  const sign = useSendToSign()
  const isThere = useObservable(isStored)
  const duplicate = useDuplicate()
  const keeping = useKeepTools()
  const [isChoosing, setChoosing] = useState(false)
  const [isInLibrary, setInLibrary] = useState(false)
  const hasLibrary = useModuleAccess().canAccess('assets', 'view')
  return (
    <>
      {!isGuest && (
        <>
          <RibbonGroup label={t('ribbon.section.create', 'Create')} folded={{ icon: FilePlus2, below: 'full' }}>
            <RibbonButton
              icon={FilePlus2}
              label={t('menu.blankDocument', 'Blank Document')}
              onClick={() => void navigate('/create/document-editor?mode=blank')}
            />
            <RibbonButton
              icon={LayoutTemplate}
              label={t('textTemplates.title', 'New from Template')}
              onClick={() => void navigate(`${isThere ? `?id=${project.id}` : '?mode=blank'}&templates=1`)}
            />
          </RibbonGroup>
          <RibbonGroup label={t('ribbon.section.open', 'Open')} folded={{ icon: Files, below: 'full' }}>
            <RibbonButton
              icon={Files}
              label={t('menu.yourDocuments', 'My documents…')}
              onClick={() => setChoosing(true)}
            />
            <ImportFileButton />
            {hasLibrary && (
              <RibbonButton
                icon={LibraryBig}
                label={t('menu.importFromLibrary', 'Import from library…')}
                onClick={() => setInLibrary(true)}
              />
            )}
          </RibbonGroup>
        </>
      )}
      <RibbonGroup label={t('ribbon.section.save', 'Save')} folded={{ icon: Save, below: 'broad' }}>
        <RibbonButton icon={Save} label={t('menu.save', 'Save')} onClick={() => void session.saveDocument('manual')} />
        {!isGuest && (
          <RibbonButton
            icon={Copy}
            label={t('menu.makeCopy', 'Make a copy')}
            disabled={!isThere || duplicate.isPending}
            onClick={() => duplicate.mutate()}
          />
        )}
        {!isGuest && keeping.tools}
      </RibbonGroup>
      {offersExport && (
        <RibbonGroup label={t('ribbon.section.export', 'Export')}>
          <DropdownMenu
            entries={forms}
            trigger={<RibbonButton icon={Download} label={t('menu.saveAs', 'Save as a file')} caret={ChevronDown} />}
          />
        </RibbonGroup>
      )}
      <RibbonGroup label={t('ribbon.section.print', 'Print')} last={!showVersions}>
        {offersExport && (
          <>
            <RibbonButton
              icon={FileSearch}
              label={t('menu.printPreview', 'Print Preview')}
              onClick={() => void print(true)}
            />
            <RibbonButton icon={Printer} label={t('menu.print', 'Print')} onClick={() => void print(false)} />
          </>
        )}
        <Popover
          label={t('menu.pageSetup', 'Page Setup')}
          trigger={<RibbonButton icon={Ruler} label={t('menu.pageSetup', 'Page Setup')} caret={ChevronDown} />}
        >
          <PageSetup />
        </Popover>
      </RibbonGroup>
      {showVersions && (
        <RibbonGroup label={t('ribbon.section.manage', 'Manage')} last>
          <RibbonButton icon={History} label={t('menu.versionHistory', 'Version history')} onClick={showVersions} />
          {sign && (
            <RibbonButton icon={sign.icon} label={sign.label} disabled={sign.disabled} onClick={sign.onSelect} />
          )}
        </RibbonGroup>
      )}
      {keeping.dialogs}
      {isChoosing && <MyDocumentsDialog onClose={() => setChoosing(false)} />}
      {isInLibrary && <LibraryImportDialog onClose={() => setInLibrary(false)} />}
    </>
  )
}
