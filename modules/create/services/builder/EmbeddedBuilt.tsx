import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { MemoryRouter } from 'react-router'
import { useEmbedAccess } from '~/modules/create/services/embed/EmbedAccess'
import { EmbedNotice } from '~/modules/create/services/embed/EmbedNotice'
import { useTextsReady } from '~/packages/core/languages/useTextsReady'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { mayEditFromOutside } from '~/packages/core/rights/mayEditFromOutside'
import type { PagesWith } from '~/shared/builder/pages/openPages'
import type { Design } from '~/shared/drawing/stored/design'
import { ErrorState } from '~/shared/ui/ErrorState'
import type { BuiltKind, BuiltPlace, StoredBuilt } from './openBuilt'
import { readByAccess } from './readByAccess'

type Props<Facts> = {
  kind: BuiltKind
  contentOf: (project: Pick<Design, 'content'>) => PagesWith<Facts>
  children: (opened: BuiltPlace & { stored: StoredBuilt<Facts> }) => ReactNode
}

/** The pages of an access in their editor, within another site. */
export function EmbeddedBuilt<Facts>({ kind, contentOf, children }: Props<Facts>) {
  const { t } = useTranslation('editor')
  const hasTexts = useTextsReady(kind)
  const { accessToken, projectId, role, modulePermissions } = useEmbedAccess()
  const opened = useQuery({
    queryKey: ['embedded-built', accessToken, projectId],
    queryFn: async () => {
      const project = await readByAccess(accessToken, projectId)
      return project && { project, content: contentOf(project) }
    },
    staleTime: 'static',
    structuralSharing: false,
  })
  if (opened.isError || opened.data === null)
    return (
      <EmbedNotice>
        <ErrorState
          title={t('opening.failedProject', 'The project could not be opened')}
          onRetry={() => void opened.refetch()}
        />
      </EmbedNotice>
    )
  if (!opened.data || !hasTexts) return <main aria-busy className="h-dvh bg-stage" />
  return (
    // Parts of the editor lead elsewhere in the application; here there is nothing else.
    <MemoryRouter key={opened.dataUpdatedAt}>
      {children({
        stored: opened.data,
        accessToken,
        kind,
        backHref: null,
        nameEntries: [],
        isReadOnly: !mayEditFromOutside({ role, module_permissions: modulePermissions }),
        isGuest: true,
        onReload: () => void opened.refetch(),
      })}
    </MemoryRouter>
  )
}
