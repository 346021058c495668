import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { localText, readJson } from '~/packages/db/textStore'
import type { ShareAccess } from '~/shared/sharing/openShare'
import { callShared } from './sharedDesignData'
import type { ViewerIdentity } from './useViewerIdentity'

export type SignoffStatus = 'approved' | 'changes_requested'
export type Signoff = { status: SignoffStatus; note: string | null }

const storageKey = (token: string) => `zorvex:shared-design:signoff:${token}`

function readSignoff(token: string): Signoff | null {
  const { status, note } = readJson<Partial<Signoff>>(localText.get(storageKey(token))) ?? {}
  return status === 'approved' || status === 'changes_requested' ? { status, note: note || null } : null
}

/** What this visitor decided about the design, remembered by the browser. */
export function useSharedDesignSignoff(access: ShareAccess) {
  const [signoff, setSignoff] = useState(() => readSignoff(access.share_token))
  const posting = useMutation({
    meta: { tellsFailure: true },
    mutationFn: ({ identity, ...given }: Signoff & { identity: ViewerIdentity }) =>
      callShared('post-shared-design-signoff', {
        ...access,
        ...given,
        author_name: identity.name,
        anonymous_id: identity.isAnonymous ? identity.id : undefined,
      }),
    onError: (error) => console.error('Failed to submit sign-off:', error),
    onSuccess: (_, { status, note }) => {
      const given = { status, note: note?.trim() || null }
      localText.set(storageKey(access.share_token), JSON.stringify(given))
      setSignoff(given)
    },
  })
  return { signoff, submit: posting.mutateAsync, isSubmitting: posting.isPending, hasFailed: posting.isError }
}
