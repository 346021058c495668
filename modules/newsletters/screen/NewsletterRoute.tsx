import { Navigate } from 'react-router'
import { OpenProject } from '~/modules/create/services/access/OpenProject'
import { projectReader, projectWithoutRow } from '~/modules/create/services/access/storedProject'
import { useProjectId } from '~/modules/create/services/projects/useProjectId'
import { emptyNewsletter, type Newsletter, newsletterOf } from '~/modules/newsletters/content/newsletter'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { OpenedNewsletter } from './OpenedNewsletter'

const readNewsletter = projectReader({
  kind: 'newsletter',
  read: (project) => ({ content: newsletterOf(project) }),
  readKept: (content: Newsletter) => ({ content }),
})

/** The editor for newsletters: with the one that the address names, or with an empty one. */
export function NewsletterRoute() {
  const { t } = useTranslation('newsletter')
  const { id, isBegun } = useProjectId()
  const workspaceId = useWorkspaceId()
  const hasTexts = useTextsReady('newsletter')
  if (!hasTexts) return null
  // Guests open what was shared with them, and have no place for anything new.
  if (isBegun && !workspaceId) return <Navigate to="/home" replace />
  const begin = () => ({
    project: projectWithoutRow('newsletter', id, workspaceId, t('untitled', 'Untitled newsletter')),
    content: emptyNewsletter(),
    isNew: true,
  })
  return (
    <OpenProject
      key={id}
      id={id}
      kind="newsletter"
      read={readNewsletter}
      Opened={OpenedNewsletter}
      begun={isBegun ? begin : undefined}
      unreadable={t(
        'unreadable',
        'This newsletter could not be read. It is still stored, and nothing in it was changed.',
      )}
    />
  )
}
