import { useState } from 'react'
import type { ListedProject } from '~/modules/create/services/projects/listedProject'

type Chosen = { list: string; projects: ListedProject[]; last?: number }

/** The projects from one place of the list to another, also those that nobody has scrolled to. */
export type ReadBetween = (from: number, to: number) => Promise<ListedProject[]>

/** Projects chosen among pictures, by their places in the list. In another list nothing is chosen. */
export function useChosenProjects(
  list: string,
  projectAt: (place: number) => ListedProject | undefined,
  readBetween: ReadBetween,
) {
  const [kept, setChosen] = useState<Chosen>({ list, projects: [] })
  const { projects, last } = kept.list === list ? kept : { projects: [], last: undefined }
  const isChosen = (id: string) => projects.some((project) => project.id === id)
  const chooseRange = async (from: number, place: number) => {
    const found = await readBetween(Math.min(from, place), Math.max(from, place))
    setChosen((now) => {
      if (now.list !== list) return now
      const known = new Set(now.projects.map(({ id }) => id))
      return { list, projects: [...now.projects, ...found.filter(({ id }) => !known.has(id))], last: place }
    })
  }
  return {
    projects,
    isChosen,
    clear: () => setChosen({ list, projects: [] }),
    /** With `isRange` all from the last one to this. */
    toggle(place: number, isRange: boolean) {
      const project = projectAt(place)
      if (!project) return
      if (isRange && last !== undefined) return void chooseRange(last, place)
      const next = isChosen(project.id) ? projects.filter(({ id }) => id !== project.id) : [...projects, project]
      setChosen({ list, projects: next, last: place })
    },
  }
}
