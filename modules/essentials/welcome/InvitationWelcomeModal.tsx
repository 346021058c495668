import { useState } from 'react'
import { useLocation } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { forgetWelcome, readWelcome } from '~/modules/auth/services/joining/welcomeRecord'

const WelcomeDialog = promptPart(() => import('./WelcomeDialog').then((file) => file.WelcomeDialog))

/** Greets a person who is new in this workspace, with its film where it has one. Closed, it does not come again. */
export function InvitationWelcomeModal() {
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  // The record lies in the browser: each page may be the first on which the person works there.
  useLocation()
  const [isClosed, setClosed] = useState(false)
  const welcome = isClosed ? undefined : readWelcome(userId)
  if (welcome?.workspaceId !== workspaceId) return null

  const close = () => {
    forgetWelcome(userId)
    setClosed(true)
  }
  return <WelcomeDialog {...welcome} onClose={close} />
}
