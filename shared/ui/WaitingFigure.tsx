import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { classes } from './classes'

/** In place of a figure that is on its way, or that cannot be known without a connection. */
export function WaitingFigure({ look }: { look: string }) {
  const { t } = useTranslation('common')
  if (!useOnline())
    return (
      <span className="text-xs font-normal whitespace-nowrap text-muted-foreground">
        {t('needsConnection', 'Needs a connection')}
      </span>
    )
  return <span aria-hidden className={classes('animate-skeleton rounded-full bg-muted', look)} />
}
