import { useTranslation } from '~/packages/core/languages/useTranslation'
import { filmPlayer } from '~/shared/people/filmPlayer'

/** What people see once they have joined by a link. */
export function WelcomeVideoPreview({ url }: { url: string | null }) {
  const { t } = useTranslation('ui-settings')
  if (!url) return null
  const player = filmPlayer(url)
  if (!player) {
    return (
      <p className="text-xs text-red-text">
        {t('team.inviteLinks.unknownVideo', 'Use the address of a video on YouTube, Vimeo or Loom')}
      </p>
    )
  }
  return (
    <figure className="grid max-w-96 gap-1.5">
      <figcaption className="text-xs text-muted-foreground">
        {t('team.inviteLinks.afterJoiningPreview', 'After joining — plays once inside the workspace')}
      </figcaption>
      <iframe
        src={player}
        title={t('team.inviteLinks.welcomeVideoTitle', 'Welcome video')}
        allow="accelerometer; autoplay; encrypted-media; picture-in-picture"
        allowFullScreen
        referrerPolicy="strict-origin-when-cross-origin"
        className="aspect-video w-full rounded-md bg-muted"
      />
    </figure>
  )
}
