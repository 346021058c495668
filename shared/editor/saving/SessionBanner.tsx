import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useObservable } from '~/shared/editor/observable'
import type { DocumentSession } from './documentSession'
import { type NewerVersion, OutdatedBanner } from './OutdatedBanner'
import { RecoveryBanner } from './RecoveryBanner'

type Props<Content> = NewerVersion & { documentId: string; session: DocumentSession<Content>; isReadOnly?: boolean }

/** What an open document has to tell: a newer version was saved elsewhere, or a closed browser had not saved its work. */
export function SessionBanner<Content>({ documentId, session, isReadOnly = false, ...newer }: Props<Content>) {
  const [isAnswered, setAnswered] = useState(false)
  const isOutdated = useObservable(session.isOutdated)
  const { data: draft } = useQuery({
    queryKey: ['lost-draft', documentId],
    queryFn: async () => (await session.findDraft()) ?? null,
    enabled: !isReadOnly,
    networkMode: 'always',
    staleTime: 'static',
    gcTime: 0,
  })
  if (isOutdated) return <OutdatedBanner session={session} {...newer} />
  if (!draft || isAnswered) return null
  return (
    <RecoveryBanner
      writtenAt={draft.updatedAt}
      onRestore={() => {
        void session.restoreDraft(draft)
        setAnswered(true)
      }}
      onDiscard={() => {
        session.removeDraft()
        setAnswered(true)
      }}
    />
  )
}
