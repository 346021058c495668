import { X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { type ExperienceMode, useExperienceMode } from './useExperienceMode'

/** Asks once how much of the editor somebody wants to see. */
export function ModeChoice() {
  const { t } = useTranslation('editor')
  const { needsChoice, setExperienceMode, dismissChoice } = useExperienceMode()
  if (!needsChoice) return null
  const choices: { mode: ExperienceMode; name: string; words: string }[] = [
    { mode: 'quick', name: t('mode.quick', 'Quick'), words: t('mode.quickText', 'The tools that most designs need') },
    { mode: 'studio', name: t('mode.studio', 'Studio'), words: t('mode.studioText', 'Every tool and every setting') },
  ]
  const title = t('mode.title', 'How do you want to work?')
  return (
    <section
      aria-label={title}
      className="absolute end-3 top-3 z-sticky w-64 animate-pop rounded-lg border bg-popover p-3 text-sm shadow-md max-md:inset-x-3 max-md:w-auto"
    >
      <div className="mb-2 flex items-center">
        <h2 className="flex-1 font-semibold">{title}</h2>
        <IconButton size="xs" icon={X} label={t('common:close', 'Close')} onClick={dismissChoice} />
      </div>
      <div className="grid gap-1.5">
        {choices.map(({ mode, name, words }) => (
          <button
            key={mode}
            type="button"
            onClick={() => setExperienceMode(mode)}
            className="rounded-md border px-3 py-2 text-start hover:bg-hover"
          >
            <span className="block font-medium">{name}</span>
            <span className="block text-xs text-muted-foreground">{words}</span>
          </button>
        ))}
      </div>
      <p className="mt-2 text-xs text-muted-foreground">{t('mode.later', 'You can change this in the help menu.')}</p>
    </section>
  )
}
