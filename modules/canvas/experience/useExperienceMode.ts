import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { localText } from '~/packages/db/textStore'
import { createObservable, useObservable } from '~/shared/editor/observable'

/** With the tools of every day, or with all there are. */
export type ExperienceMode = 'quick' | 'studio'

const [modeKey, chosenKey] = ['zorvex:experience-mode', 'zorvex:experience-chosen']

/** The same for all editors of this tab. `isSettled` once the person has chosen, or closed the question. */
const experience = createObservable({
  mode: (localText.get(modeKey) === 'quick' ? 'quick' : 'studio') as ExperienceMode,
  isSettled: localText.get(chosenKey) === 'true',
})

function settle(mode: ExperienceMode): void {
  localText.set(chosenKey, 'true')
  experience.set({ mode, isSettled: true })
}

function setExperienceMode(mode: ExperienceMode): void {
  localText.set(modeKey, mode)
  settle(mode)
}

/** Whether somebody works with few tools or with all. Where a template restricts a design there are always few. */
export function useExperienceMode() {
  const { effectiveProjectType } = useCanvasEditor()
  const { mode, isSettled } = useObservable(experience)
  const isRestricted = effectiveProjectType === 'restricted_design'
  const experienceMode: ExperienceMode = isRestricted ? 'quick' : mode
  return {
    experienceMode,
    isRestricted,
    isBeginner: experienceMode === 'quick',
    isAdvanced: experienceMode === 'studio',
    setExperienceMode,
    toggleExperienceMode: () => {
      if (!isRestricted) setExperienceMode(mode === 'quick' ? 'studio' : 'quick')
    },
    needsChoice: !isSettled && !isRestricted,
    dismissChoice: () => settle(mode),
  }
}
