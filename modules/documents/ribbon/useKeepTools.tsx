import { FolderInput, LayoutTemplate, Settings2 } from 'lucide-react'
import { type ReactNode, Suspense, useState } from 'react'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { RibbonButton } from './RibbonButton'

const WorkspaceFolderPicker = lazyPart(() =>
  import('~/modules/documents/place/WorkspaceFolderPicker').then((file) => file.WorkspaceFolderPicker),
)
const SaveTextTemplate = lazyPart(() =>
  import('~/modules/documents/templates/SaveTextTemplate').then((file) => file.SaveTextTemplate),
)
const EditTextTemplate = lazyPart(() =>
  import('~/modules/documents/templates/EditTextTemplate').then((file) => file.EditTextTemplate),
)

/** Where the document is kept, and what others can begin with. The dialogs stand apart: a folded group closes below them. */
export function useKeepTools(): { tools: ReactNode; entries: MenuEntry[]; dialogs: ReactNode } {
  const { t } = useTranslation('editor')
  const { project, name, isReadOnly } = useDocumentEditor()
  const [shown, setShown] = useState<'folder' | 'template' | 'settings'>()
  const close = () => setShown(undefined)
  const isHeld = project.book_type === 'restricted_design'
  const tools =
    project.book_type === 'template' ? (
      <RibbonButton
        icon={Settings2}
        label={t('textTemplates.settings', 'Template settings')}
        onClick={() => setShown('settings')}
      />
    ) : (
      <>
        <RibbonButton
          icon={FolderInput}
          label={t('place.button', 'Save in folder')}
          onClick={() => setShown('folder')}
        />
        <RibbonButton
          icon={LayoutTemplate}
          label={t('templates:saveAs', 'Save as template')}
          disabled={isHeld}
          title={isHeld ? t('textTemplates.held', 'This document follows a template that is locked') : undefined}
          onClick={() => setShown('template')}
        />
      </>
    )
  const dialogs = (
    <Suspense>
      {shown === 'folder' && <WorkspaceFolderPicker onClose={close} />}
      {shown === 'template' && <SaveTextTemplate onClose={close} />}
      {shown === 'settings' && <EditTextTemplate template={{ id: project.id, name }} onClose={close} />}
    </Suspense>
  )
  const isTemplate = project.book_type === 'template'
  const entries: MenuEntry[] = isReadOnly
    ? []
    : [
        !isTemplate && {
          label: t('place.title', 'Save in a folder'),
          icon: FolderInput,
          onSelect: () => setShown('folder'),
        },
        !isTemplate &&
          !isHeld && {
            label: t('templates:saveAs', 'Save as template'),
            icon: LayoutTemplate,
            onSelect: () => setShown('template'),
          },
        isTemplate && {
          label: t('textTemplates.settings', 'Template settings'),
          icon: Settings2,
          onSelect: () => setShown('settings'),
        },
      ]
  return { tools: !isReadOnly && tools, entries, dialogs }
}
