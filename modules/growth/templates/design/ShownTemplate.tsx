import { templateList } from '~/modules/growth/templates/templateList'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DocumentPreview } from '~/shared/documents/DocumentPreview'
import { landscapeWidth, pageWidth } from '~/shared/documents/documentPage'
import { isDocumentType, resolveDocumentType } from '~/shared/documents/documentTypes'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { drawDocument, isLandscape } from '~/shared/documents/drawDocument'
import { sampleRecords } from '~/shared/documents/sampleRecords'
import type { WholeTemplate } from '~/shared/documents/templateChanges'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import { createObservable } from '~/shared/editor/observable'
import { usePageTitle } from '~/shared/ui/usePageTitle'

const nothingToUndo = { names: createObservable({}), undo: () => undefined, redo: () => undefined }

/** A template for those who may only look. */
export function ShownTemplate({ template, records }: { template: WholeTemplate; records: DocumentRecords }) {
  const { t } = useTranslation('proposals')
  const { name, html_content, template_set_id } = template
  const stands = resolveDocumentType(template)
  const type = isDocumentType(stands) ? stands : undefined
  const shown = sampleRecords(records, { type, title: name, setId: template_set_id })
  usePageTitle(name)
  return (
    <EditorFrame
      name={name}
      backHref={templateList.href}
      backLabel={t('toTemplates', 'Go to the templates')}
      history={nothingToUndo}
      panels={[]}
      onPanel={() => undefined}
    >
      <div className="min-w-0 flex-1 overflow-y-auto bg-stage p-4 md:p-6">
        <div className="mx-auto" style={{ maxWidth: isLandscape(type) ? landscapeWidth : pageWidth }}>
          <DocumentPreview
            title={t('sales:documentPreview', 'Document preview')}
            markup={drawDocument(shown, html_content ?? undefined)}
            isLandscape={isLandscape(type)}
          />
        </div>
      </div>
    </EditorFrame>
  )
}
