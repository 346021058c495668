/*
 * Makes a new workbook out of a stored template as soon as the page is shown, then goes on to it.
 * The making runs as a query, whose answer picks the view: true leads to the workbook, false or an
 * error shows a message with a retry, and no answer yet shows a busy page.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { Navigate } from 'react-router'
import { projectWithoutRow } from '~/modules/create/services/access/storedProject'
import { importAsWorkbook } from '~/modules/sheets/files/takeImport'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ErrorState } from '~/shared/ui/ErrorState'
import { fetchSheetTemplateById, loadSheetTemplateContent, type SheetTemplate } from './sheetTemplates'

type Props = { templateId: string; source?: SheetTemplate['source'] }

/** Begins a workbook from the template that a link names, and opens it. */
export function BeginFromTemplate({ templateId, source }: Props) {
  const { t } = useTranslation('sheets')
  const workspaceId = useWorkspaceId()
  // Asked again after a lost answer, it is the same workbook.
  const [id] = useState(() => crypto.randomUUID())
  // This query writes, so it must not run by itself a second time: the answer never grows stale
  // and failures are not retried. Only the button asks again.
  const begun = useQuery({
    queryKey: ['begun-sheet', id],
    queryFn: async () => {
      const template = await fetchSheetTemplateById(templateId, source, workspaceId)
      const content = template && (await loadSheetTemplateContent(template))
      // A query may not answer with undefined, so a missing template or content is told as false.
      if (!content) return false
      await importAsWorkbook(
        id,
        template.name,
        projectWithoutRow('sheet', id, workspaceId, template.name),
        content,
        template.id,
      )
      return true
    },
    enabled: workspaceId !== '',
    staleTime: 'static',
    retry: false,
  })
  // Replacing keeps this page out of the history. Going back to it would begin yet another
  // workbook.
  if (begun.data) return <Navigate to={`/create/sheet?id=${id}`} replace />
  // This also covers the wait for a workspace id, during which the query is switched off.
  if (!begun.isError && begun.data === undefined) return <main aria-busy className="h-dvh bg-stage" />
  return (
    <main className="flex h-dvh items-center justify-center">
      <ErrorState
        title={t('sheetTemplates.toast.openFailed', "Couldn't open this template")}
        text={t(
          'sheetTemplates.toast.openFailedDetail',
          'Its saved content is missing or unreadable. Try another template.',
        )}
        onRetry={() => void begun.refetch()}
      />
    </main>
  )
}
