import { useQuery } from '@tanstack/react-query'
import { FileText, Plus, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { DocumentPreview } from '~/shared/documents/DocumentPreview'
import { TemplateList } from '~/shared/documents/TemplateList'
import { templatesQuery, type ListedTemplate } from '~/shared/documents/templatesData'
import { documentTypeKeys, resolveDocumentType } from '~/shared/documents/documentTypes'
import { drawDocument } from '~/shared/documents/drawDocument'
import { defaultSetId, findTemplateSet } from '~/shared/documents/templateSets'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { StyleDialog } from './StyleDialog'
import { useTemplateActions } from './useTemplateActions'

const TemplateDialog = promptPart(() =>
  import('~/shared/documents/writing/TemplateDialog').then((file) => file.TemplateDialog),
)

type Props = {
  workspace: NonNullable<ReturnType<typeof useCurrentWorkspace>['currentWorkspace']>
  records: DocumentRecords | undefined
}

const placeOf = (row: ListedTemplate) => {
  const place = documentTypeKeys.findIndex((type) => type === resolveDocumentType(row))
  return place < 0 ? documentTypeKeys.length : place
}

/** The style of all documents, and the templates that are drawn in it. */
export function DocumentTemplates({ workspace, records }: Props) {
  const { t } = useTranslation('ui-settings')
  const templates = useQuery(templatesQuery(workspace.id))
  const stored = workspace.settings.default_template_set
  const set = findTemplateSet(typeof stored === 'string' ? stored : defaultSetId) ?? findTemplateSet(defaultSetId)!
  const { generate, changeStyle } = useTemplateActions(workspace.id, set.id)
  const [isChoosing, setChoosing] = useState(false)
  const [isNew, setNew] = useState(false)
  const { canAccess } = useModuleAccess()
  const generateButton = (
    <Button icon={Sparkles} loading={generate.isPending} onClick={() => generate.mutate()}>
      {t('documents.generate', 'Generate branded documents')}
    </Button>
  )
  return (
    <>
      <section className="grid items-start gap-6 sm:grid-cols-[minmax(0,320px)_1fr]">
        <div className="overflow-hidden rounded-md border shadow-sm">
          {records && (
            <DocumentPreview
              isThumbnail
              title={t('sales:documentPreview', 'Document preview')}
              markup={drawDocument({ ...records, styleId: set.id })}
            />
          )}
        </div>
        <div className="max-w-read">
          <p className="text-sm text-muted-foreground">{t('documents.style', 'The style of your documents')}</p>
          <h2 className="heading mt-1 text-2xl">{t(set.title.key, set.title.english)}</h2>
          <p className="mt-2 text-sm text-muted-foreground">{t(set.description.key, set.description.english)}</p>
          <div className="mt-5 flex flex-wrap gap-2">
            <Button variant="primary" disabled={!records} onClick={() => setChoosing(true)}>
              {t('documents.changeStyle', 'Change style')}
            </Button>
            {generateButton}
          </div>
        </div>
      </section>
      <section className="mt-8 border-t pt-6">
        <div className="mb-4 flex items-center justify-between gap-3">
          <h2 className="heading text-lg">{t('documents.templates', 'Templates')}</h2>
          {canAccess('sales', 'contribute') && (
            <Button icon={Plus} onClick={() => setNew(true)}>
              {t('papers:newTemplate', 'New template')}
            </Button>
          )}
        </div>
        <QueryView
          query={templates}
          size="panel"
          errorTitle={t('documents.failed', 'The templates could not be loaded')}
          empty={
            <EmptyState
              icon={FileText}
              size="panel"
              title={t('documents.none', 'No templates yet')}
              text={t('documents.noneText', 'Get one for every kind of document, with your logo and colors')}
              actions={generateButton}
            />
          }
        >
          {(rows) => (
            <TemplateList
              rows={rows.toSorted((one, other) => placeOf(one) - placeOf(other))}
              workspace={workspace}
              records={records}
              startsAs="published"
            />
          )}
        </QueryView>
      </section>
      {isNew && <TemplateDialog records={records} startsAs="published" onClose={() => setNew(false)} />}
      {isChoosing && records && (
        <StyleDialog
          current={set.id}
          records={records}
          systemCount={templates.data?.filter((row) => row.is_system).length ?? 0}
          isBusy={changeStyle.isPending}
          onChoose={(id) => changeStyle.mutate(id, { onSuccess: () => setChoosing(false) })}
          onClose={() => setChoosing(false)}
        />
      )}
    </>
  )
}
