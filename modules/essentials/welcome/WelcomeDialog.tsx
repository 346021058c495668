import { useTranslation } from '~/packages/core/languages/useTranslation'
import { filmPlayer } from '~/shared/people/filmPlayer'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'

type Props = { workspaceName?: string; url?: string; onClose: () => void }

export function WelcomeDialog({ workspaceName: name, url, onClose: close }: Props) {
  const { t } = useTranslation('invite')
  const player = url && filmPlayer(url)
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
          {t('start', 'Let’s start')}
        </Button>
      </div>
    </Dialog>
  )
}
