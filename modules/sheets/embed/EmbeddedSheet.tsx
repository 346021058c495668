/*
 * Fetches one project with the access token of an embed and opens its workbook in the sheet
 * editor. Until the data arrives an empty, busy page stands there, and a failure shows a notice
 * with a way to try again. The role and the module permissions decide whether the editor is
 * read-only.
 */
import { useQuery } from '@tanstack/react-query'
import { MemoryRouter } from 'react-router'
import { useEmbedAccess } from '~/modules/create/services/embed/EmbedAccess'
import { EmbedNotice } from '~/modules/create/services/embed/EmbedNotice'
import { fetchByAccess } from '~/shared/editor/store/externalAccess'
import { readDesign } from '~/modules/create/services/store/loadDesign'
import { dataOf } from '~/modules/sheets/model/storedData'
import { OpenedSheet } from '~/modules/sheets/screen/OpenedSheet'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { mayEditFromOutside } from '~/packages/core/rights/mayEditFromOutside'
import { ErrorState } from '~/shared/ui/ErrorState'

/** The workbook of an access in its editor, within another site. */
export function EmbeddedSheet() {
  const { t } = useTranslation('editor')
  const { accessToken, projectId, role, modulePermissions } = useEmbedAccess()
  // A static query isn't fetched again by itself, so an open editor isn't replaced under
  // somebody's hands. Only the explicit refetch calls load anew.
  const opened = useQuery({
    queryKey: ['embedded-sheet', accessToken, projectId],
    queryFn: async () => {
      const path = `projects-api?id=${encodeURIComponent(projectId)}`
      const project = await readDesign(await fetchByAccess(accessToken, path))
      return project && { project, data: dataOf(project) }
    },
    staleTime: 'static',
    structuralSharing: false,
  })
  // A query can succeed with null, where no project was read, so that is tested beside the error.
  if (opened.isError || opened.data === null)
    return (
      <EmbedNotice>
        <ErrorState
          title={t('opening.failedProject', 'The project could not be opened')}
          onRetry={() => void opened.refetch()}
        />
      </EmbedNotice>
    )
  if (!opened.data) return <main aria-busy className="h-dvh bg-stage" />
  // The time of the fetch is the key: after a reload the editor is mounted afresh from the new
  // data.
  return (
    // Parts of the editor lead elsewhere in the application; here there is nothing else.
    <MemoryRouter>
      <OpenedSheet
        key={opened.dataUpdatedAt}
        stored={opened.data}
        currency={opened.data.data.currency ?? 'EUR'}
        accessToken={accessToken}
        kind="sheet"
        backHref={null}
        nameEntries={[]}
        isReadOnly={!mayEditFromOutside({ role, module_permissions: modulePermissions })}
        isGuest
        onReload={() => void opened.refetch()}
      />
    </MemoryRouter>
  )
}
