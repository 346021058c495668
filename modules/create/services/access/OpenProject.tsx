import { type ComponentType, useState } from 'react'
import { Navigate, useSearchParams } from 'react-router'
import type { ProjectKind } from '~/shared/editor/projects/projectKinds'
import { ProjectGate, type ProjectPlace } from './ProjectGate'
import { type ReadProject, type Stored, useStoredProject } from './storedProject'

type Props<Held> = {
  id: string
  kind: ProjectKind
  read: ReadProject<Held>
  /** The editor. */
  Opened: ComponentType<ProjectPlace & { stored: Stored<NoInfer<Held>> }>
  /** What nobody has stored yet, where the project begins here. */
  begun?: Stored<Held> | (() => Stored<Held>)
  /** Why it does not open where it is there, but nobody can read what it holds. */
  unreadable: string
}

/** Opens a project in the editor of its kind. Give it the id as its key. */
export function OpenProject<Held>({ id, kind, read, Opened, begun: first, unreadable }: Props<Held>) {
  const [search] = useSearchParams()
  const [begun] = useState(first)
  const opened = useStoredProject(id, kind, read, begun !== undefined)
  // Once it was saved elsewhere, what began here is read anew like any other.
  const found = opened.data === undefined && begun ? { project: begun.project, stored: begun } : opened.data
  // A link may name something else, such as a published site, that leads to its project.
  if (found && found.project.id !== id) {
    const next = new URLSearchParams(search)
    next.delete('id')
    next.set('design', found.project.id)
    return <Navigate to={`?${next.toString()}`} replace />
  }
  return (
    <ProjectGate
      id={id}
      opened={opened}
      project={found && found.project}
      problem={opened.isError && !(opened.error instanceof TypeError) ? unreadable : undefined}
      shows={(one) => one === kind}
    >
      {(place) => found?.stored && <Opened key={`${id} ${opened.dataUpdatedAt}`} stored={found.stored} {...place} />}
    </ProjectGate>
  )
}
