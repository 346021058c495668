import { copyName } from '~/shared/records/copyNames'
import { Plus } from 'lucide-react'
import { Suspense, useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { picturesPanel } from '~/modules/create/services/builder/panels'
import { templateList } from '~/modules/growth/templates/templateList'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useWorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useDraggedBlocks } from '~/shared/builder/blocks/useDraggedBlocks'
import { PageEditorContext } from '~/shared/builder/pageEditor'
import { usePageClipboard } from '~/shared/builder/parts/usePageClipboard'
import { usePartKeys } from '~/shared/builder/parts/usePartKeys'
import { StageZoom } from '~/shared/builder/stage/StageZoom'
import { landscapeWidth, pageWidth } from '~/shared/documents/documentPage'
import { documentTypes, resolveDocumentType } from '~/shared/documents/documentTypes'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { isLandscape } from '~/shared/documents/drawDocument'
import { createTemplate, type WholeTemplate } from '~/shared/documents/templateChanges'
import { useTemplateChanges } from '~/shared/documents/useTemplateChanges'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import { editorPanel } from '~/shared/editor/frame/editorPanel'
import { useObservable, usePart } from '~/shared/editor/observable'
import { createSaveDocument } from '~/shared/editor/saving/saveDocument'
import { Button } from '~/shared/ui/Button'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import { showToast } from '~/shared/ui/showToast'
import { Skeleton } from '~/shared/ui/Skeleton'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { type OpenTemplate, openTemplate } from './openTemplate'
import { paperEditor } from './paperEditor'
import { keepFields } from './keepFields'
import { TemplateInspector } from './TemplateInspector'

const BuilderStage = lazyWithRetry(() =>
  import('~/shared/builder/stage/BuilderStage').then((file) => file.BuilderStage),
)

const panels = [
  editorPanel({
    id: 'add',
    order: 10,
    icon: Plus,
    label: text('builder:panels.add', 'Add'),
    load: () => import('./PartsPanel').then((file) => file.PartsPanel),
  }),
  picturesPanel,
]

type Props = { template: WholeTemplate; records: DocumentRecords }

/** Saves when somebody says so: papers may be written with the template at this moment. */
function useSaving(template: WholeTemplate, { persistence, keep }: OpenTemplate) {
  const { t } = useTranslation('proposals')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const { refresh } = useTemplateChanges()
  const [copyId] = useState(() => crypto.randomUUID())
  const performSave = async () => {
    const { isKept, html, name, type } = await keep()
    if (isKept) {
      await refresh()
      return true
    }
    const { description, template_set_id } = template
    const category = type ? documentTypes[type].category : template.category
    const same = { description, category, template_type: type ?? resolveDocumentType(template), template_set_id }
    const copy = { ...same, name: copyName(name), html_content: html, json_content: { status: 'draft' } }
    await createTemplate(workspaceId, copyId, copy)
    showToast({
      kind: 'info',
      title: t('keptAsCopy', 'Your design is kept as a copy'),
      text: t('changedByColleague', 'A colleague has changed the template meanwhile'),
    })
    await refresh()
    // Once nothing is unsaved any more.
    setTimeout(() => void navigate(`${templateList.href}/${copyId}`, { replace: true }))
    return true
  }
  const [saveDocument] = useState(() =>
    createSaveDocument({ persistence, commitInteraction: () => undefined, performSave }),
  )
  return { persistence, saveDocument }
}

/** A paper that is changed by hand: one clicks on what is there, types, moves and styles it. */
export function TemplateEditor({ template, records }: Props) {
  const workspaceId = useWorkspaceId()
  const { branding } = useWorkspaceBranding()
  const [open] = useState(() => openTemplate(template, records, branding))
  const editor = useMemo(() => paperEditor(open, workspaceId), [open, workspaceId])
  return (
    <PageEditorContext value={editor}>
      <TemplateFrame template={template} open={open} />
    </PageEditorContext>
  )
}

function TemplateFrame({ template, open }: { template: WholeTemplate; open: OpenTemplate }) {
  const { t } = useTranslation('proposals')
  const { pages, view, persistence } = open
  const saving = useSaving(template, open)
  const { name, type } = useObservable(pages.content).facts
  const builder = useObservable(pages.builder)
  const isChanged = usePart(persistence.state, ({ isDirty }) => isDirty)
  const isSaving = usePart(persistence.state, (state) => state.isSaving)
  const [panel, setPanel] = useState<string | undefined>(innerWidth < 1024 ? undefined : 'add')
  const keys = usePartKeys()
  useDraggedBlocks()
  usePageClipboard(builder, open.add)
  usePageTitle(name)
  return (
    <>
      <EditorFrame
        name={name}
        backHref={templateList.href}
        backLabel={t('toTemplates', 'Go to the templates')}
        asksToLeave
        saving={saving}
        history={pages.history}
        panels={panels}
        panel={panel}
        onPanel={setPanel}
        keys={keys}
        inspector={<TemplateInspector {...open} />}
        actions={
          <Button
            variant="primary"
            disabled={!builder}
            loading={isSaving}
            onClick={() => saving.saveDocument('manual')}
          >
            {t('common:save', 'Save')}
          </Button>
        }
      >
        <div className="relative flex min-w-0 flex-1 bg-stage pt-4 md:pt-6">
          <Suspense
            fallback={
              <div className="mx-4 max-w-[794px] flex-1 bg-card py-8 md:mx-auto">
                <Skeleton rows={12} size="panel" />
              </div>
            }
          >
            <BuilderStage
              pages={pages}
              view={view}
              widths={{ desktop: isLandscape(type) ? landscapeWidth : pageWidth }}
              plugins={[keepFields]}
              onDocument={open.dress}
            />
          </Suspense>
          <span className="absolute end-4 bottom-4 z-sticky max-md:hidden">
            <StageZoom pages={pages} view={view} />
          </span>
        </div>
      </EditorFrame>
      <LeaveQuestion isChanged={isChanged} isSaving={isSaving} />
    </>
  )
}
