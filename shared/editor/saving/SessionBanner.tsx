import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useObservable } from '~/shared/editor/observable'
import { CompanyBanner, useCompany } from './CompanyBanner'
import type { DocumentSession } from './documentSession'
import { type NewerVersion, OutdatedBanner } from './OutdatedBanner'
import { RecoveryBanner } from './RecoveryBanner'

type Props<Content> = NewerVersion & {
  documentId: string
  session: DocumentSession<Content>
  isReadOnly?: boolean
  /** It is stored, and one person at a time can change it: they are told of each other. */
  isForOne?: boolean
}

/** What an open document has to tell: a newer version was saved elsewhere, a closed browser had not saved its work, or somebody is there. */
export function SessionBanner<Content>(props: Props<Content>) {
  const { documentId, session, isReadOnly = false, isForOne = false, ...newer } = props
  const { company, forget } = useCompany(documentId, session, isForOne && !isReadOnly)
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
  if (!draft || isAnswered)
    return company && <CompanyBanner {...{ company, session }} keepAsCopy={newer.keepAsCopy} onClose={forget} />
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
