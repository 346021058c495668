import { useState } from 'react'
import type { ListedProject } from '~/modules/create/services/projects/listedProject'

type Chosen = { list: string; projects: ListedProject[]; last?: number }

/** Projects chosen among pictures, by their places in the list. In another list nothing is chosen. */
export function useChosenProjects(list: string, projectAt: (place: number) => ListedProject | undefined) {
  const [kept, setChosen] = useState<Chosen>({ list, projects: [] })
  const { projects, last } = kept.list === list ? kept : { projects: [], last: undefined }
  const isChosen = (id: string) => projects.some((project) => project.id === id)
  return {
    projects,
    isChosen,
    clear: () => setChosen({ list, projects: [] }),
    /** With `isRange` all from the last one to this. */
    toggle(place: number, isRange: boolean) {
      const project = projectAt(place)
      if (!project) return
      const from = isRange ? (last ?? place) : place
      const places = Array.from({ length: Math.abs(place - from) + 1 }, (_, step) => Math.min(from, place) + step)
      const added = places.flatMap((one) => projectAt(one) ?? []).filter(({ id }) => !isChosen(id))
      const next =
        isRange || !isChosen(project.id) ? [...projects, ...added] : projects.filter(({ id }) => id !== project.id)
      setChosen({ list, projects: next, last: place })
    },
  }
}
