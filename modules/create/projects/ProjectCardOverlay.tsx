import { LoaderCircle } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { useKept } from '~/shared/ui/useKept'

/** Lies over a project card while that can take no click, and says why. */
export function ProjectCardOverlay({ isDeleting, isOpeningEditor }: { isDeleting: boolean; isOpeningEditor: boolean }) {
  const { t } = useTranslation('projects')
  return (
    <output>
      <Veil isShown={isDeleting} text={t('deleting', 'Deleting...')} />
      <Veil isShown={isOpeningEditor} text={t('openingEditor', 'Opening editor...')} />
    </output>
  )
}

function Veil({ isShown, text }: { isShown: boolean; text: string }) {
  if (!useKept(isShown)) return null
  return (
    <span
      className={classes(
        'absolute inset-0 flex items-center justify-center gap-2 rounded-lg bg-background/70 text-sm font-medium backdrop-blur-xs transition-[opacity,display] transition-discrete duration-base starting:opacity-0',
        !isShown && 'hidden opacity-0',
      )}
    >
      <LoaderCircle size={16} className="animate-spin" aria-hidden />
      {text}
    </span>
  )
}
