import { useState } from 'react'
import { Navigate } from 'react-router'
import { OpenProject } from '~/modules/create/services/access/OpenProject'
import { useProjectId } from '~/modules/create/services/projects/useProjectId'
import { emptyNewsletter, type MailFacts, newsletterOf } from '~/modules/newsletters/content/newsletter'
import type { StoredBuilt } from '~/modules/websites/services/openBuilt'
import { builtWithoutRow, useStoredBuilt } from '~/modules/websites/services/storedBuilt'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { OpenedNewsletter } from './OpenedNewsletter'

/** The editor for newsletters: with the one that the address names, or with an empty one. */
export function NewsletterRoute() {
  const { id, isBegun } = useProjectId()
  const workspaceId = useWorkspaceId()
  const hasTexts = useTextsReady('newsletter')
  if (!hasTexts) return null
  // Guests open what was shared with them, and have no place for anything new.
  if (isBegun && !workspaceId) return <Navigate to="/home" replace />
  return <NewsletterScreen key={id} id={id} isBegun={isBegun} />
}

function NewsletterScreen({ id, isBegun }: { id: string; isBegun: boolean }) {
  const { t } = useTranslation('newsletter')
  const workspaceId = useWorkspaceId()
  const opened = useStoredBuilt('newsletter', id, isBegun, newsletterOf)
  const [begun] = useState<StoredBuilt<MailFacts>>(() => ({
    project: builtWithoutRow('newsletter', id, workspaceId, t('untitled', 'Untitled newsletter')),
    content: emptyNewsletter(),
    isNew: true,
  }))
  // Once it was saved elsewhere, what began here is read anew like any other.
  const stored = opened.data === undefined && isBegun ? begun : opened.data
  return (
    <OpenProject
      id={id}
      opened={opened}
      project={stored && stored.project}
      problem={
        opened.isError && !(opened.error instanceof TypeError)
          ? t('unreadable', 'This newsletter could not be read. It is still stored, and nothing in it was changed.')
          : undefined
      }
      shows={(kind) => kind === 'newsletter'}
    >
      {(place) => stored && <OpenedNewsletter key={`${id} ${opened.dataUpdatedAt}`} stored={stored} {...place} />}
    </OpenProject>
  )
}
