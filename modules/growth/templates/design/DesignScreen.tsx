import { useQuery } from '@tanstack/react-query'
import { useParams } from 'react-router'
import { useInvoiceDocument } from '~/modules/finance/services/invoiceDocument'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { wholeTemplateQuery } from '~/shared/documents/templateChanges'
import { RecordView } from '~/shared/records/RecordView'
import { templateList } from '~/modules/growth/templates/templateList'
import { ShownTemplate } from './ShownTemplate'
import { TemplateEditor } from './TemplateEditor'

/** A template in the visual editor, with the words of the latest invoice in it. Who may only read sees the paper. */
export function DesignScreen() {
  const { t } = useTranslation('proposals')
  const { id = '' } = useParams()
  const Template = useModuleAccess().canAccess('sales', 'contribute') ? TemplateEditor : ShownTemplate
  const { records, query: invoice } = useInvoiceDocument()
  const said = {
    failed: t('templateFailed', 'This template could not be loaded'),
    missing: t('templateMissing', 'This template no longer exists, or you do not have access'),
    list: templateList,
  }
  return (
    <RecordView
      {...said}
      query={useQuery({ ...wholeTemplateQuery(useWorkspaceId(), id), staleTime: 0, refetchOnWindowFocus: false })}
      isEdited
    >
      {(template) =>
        records ? (
          <Template key={template.id} template={template} records={records} />
        ) : (
          <RecordView {...said} query={invoice}>
            {() => null}
          </RecordView>
        )
      }
    </RecordView>
  )
}
