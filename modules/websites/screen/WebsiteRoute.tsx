import { Navigate } from 'react-router'
import { OpenProject } from '~/modules/create/services/access/OpenProject'
import { projectWithoutRow } from '~/modules/create/services/access/storedProject'
import { useOnceReady } from '~/modules/create/services/access/useOnceReady'
import { useProjectId } from '~/modules/create/services/projects/useProjectId'
import { emptyWebsite } from '~/modules/websites/content/newWebsite'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useCompany } from '~/shared/builder/useCompany'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { OpenedWebsite } from './OpenedWebsite'
import { readNamedWebsite } from './resolveWebsiteDesign'
import { pageName } from './storedWebsite'

/** The editor for websites: with the one that the address names, or with an empty one. */
export function WebsiteRoute() {
  const { t } = useTranslation('website')
  const { id, isBegun } = useProjectId()
  const workspaceId = useWorkspaceId()
  const hasTexts = useTextsReady('website')
  const company = useCompany()
  const { isLoading: isBrandComing } = useBrandFonts(workspaceId)
  const isReady = useOnceReady(hasTexts && !(isBegun && isBrandComing))
  if (!isReady) return null
  // Guests open what was shared with them, and have no place for anything new.
  if (isBegun && !workspaceId) return <Navigate to="/home" replace />
  const begin = () => ({
    project: projectWithoutRow('website', id, workspaceId, t('untitledWebsite', 'Untitled Website')),
    content: emptyWebsite(pageName(1), company),
    isNew: true,
  })
  return (
    <OpenProject
      key={id}
      id={id}
      kind="website"
      read={readNamedWebsite}
      Opened={OpenedWebsite}
      begun={isBegun ? begin : undefined}
      unreadable={t('unreadable', 'This website could not be read. It is still stored, and nothing in it was changed.')}
    />
  )
}
