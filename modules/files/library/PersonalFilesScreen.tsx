/*
 * Finds the person's own folder in the current workspace and opens the files screen with that
 * folder as its root. Until the folder is known, a page with the same title shows the loading or
 * the failure.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { FilesScreen } from './FilesScreen'

/** The person's own files, which nobody else sees. */
export function PersonalFilesScreen() {
  const { t } = useTranslation('files')
  const [p_workspace_id, p_user_id] = [useWorkspaceId(), useUserId()]
  const folder = useQuery({
    queryKey: ['personal-folder', p_workspace_id, p_user_id],
    // A failed call and an empty answer both throw, so the query reports an error and FilesScreen
    // never starts without a root.
    queryFn: async () => {
      const { data } = await backendClient.rpc('ensure_personal_folder', { p_workspace_id, p_user_id }).throwOnError()
      if (!data) throw new Error('There is no personal folder')
      return data
    },
    staleTime: Infinity,
  })
  const title = t('mine', 'My Files')
  if (folder.data) return <FilesScreen root={folder.data} title={title} />
  return (
    <Page title={title} ground="sheet">
      <QueryView query={folder}>{() => null}</QueryView>
    </Page>
  )
}
