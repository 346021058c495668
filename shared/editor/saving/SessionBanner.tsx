import { useQuery } from '@tanstack/react-query'
import { Suspense, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useObservable } from '~/shared/editor/observable'
import type { DocumentSession } from './documentSession'
import { type NewerVersion, OutdatedBanner } from './OutdatedBanner'
import { RecoveryBanner } from './RecoveryBanner'

const CompanyBanner = lazyPart(() => import('./CompanyBanner').then((file) => file.CompanyBanner))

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
  const isLost = draft && !isAnswered
  return (
    <>
      {isOutdated ? (
        <OutdatedBanner session={session} {...newer} />
      ) : (
        isLost && (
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
      )}
      {isForOne && !isReadOnly && (
        <Suspense fallback={null}>
          <CompanyBanner {...{ documentId, session }} keepAsCopy={newer.keepAsCopy} isQuiet={isOutdated || !!isLost} />
        </Suspense>
      )}
    </>
  )
}
