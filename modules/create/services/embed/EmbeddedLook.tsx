import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { readByAccess } from '~/modules/create/services/builder/readByAccess'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Design } from '~/shared/drawing/stored/design'
import { ErrorState } from '~/shared/ui/ErrorState'
import { useEmbedAccess } from './EmbedAccess'
import { EmbedNotice } from './EmbedNotice'

type Props<Held> = {
  read: (project: Design, accessToken: string) => Held | Promise<Held>
  children: (held: Held, project: Design) => ReactNode
}

/** What a project holds, to be looked at within another site. */
export function EmbeddedLook<Held>({ read, children }: Props<Held>) {
  const { t } = useTranslation('editor')
  const { accessToken, projectId } = useEmbedAccess()
  const opened = useQuery({
    queryKey: ['embedded-look', accessToken, projectId],
    queryFn: async () => {
      const project = await readByAccess(accessToken, projectId)
      return project && { project, held: await read(project, accessToken) }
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
  if (!opened.data) return <main aria-busy className="h-dvh bg-stage" />
  return children(opened.data.held, opened.data.project)
}
