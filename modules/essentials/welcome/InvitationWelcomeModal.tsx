import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { filmPlayer } from '~/shared/people/filmPlayer'
import { forgetWelcome, readWelcome } from '~/modules/auth/services/joining/welcomeRecord'

/** Greets a person who is new in this workspace, with its film where it has one. Closed, it does not come again. */
export function InvitationWelcomeModal() {
  const { t } = useTranslation('invite')
  const userId = useUserId()
  const workspaceId = useWorkspaceId()
  // The record lies in the browser: each page may be the first on which the person works there.
  useLocation()
  const [isClosed, setClosed] = useState(false)
  const welcome = isClosed ? undefined : readWelcome(userId)
  if (welcome?.workspaceId !== workspaceId) return null

  const player = welcome.url && filmPlayer(welcome.url)
  const name = welcome.workspaceName
  const close = () => {
    forgetWelcome(userId)
    setClosed(true)
  }
  return (
    <Dialog
      title={name ? t('welcomeTo', 'Welcome to {{name}}!', { name }) : t('welcomeTeam', 'Welcome to the Team!')}
      text={t('welcomeText', 'Everything your colleagues share with you is here.')}
      size={player ? 'lg' : 'sm'}
      onClose={close}
    >
      {player && (
        <iframe
          src={player}
          title={t('welcomeVideo', 'Welcome video')}
          allow="accelerometer; autoplay; encrypted-media; picture-in-picture"
          allowFullScreen
          referrerPolicy="strict-origin-when-cross-origin"
          className="aspect-video w-full rounded-lg bg-muted"
        />
      )}
      <div className="mt-4 flex justify-end pb-1">
        <Button variant="primary" autoFocus onClick={close}>
          {t('start', "Let's start")}
        </Button>
      </div>
    </Dialog>
  )
}
