/** A colleague who has the design open. */
export type Collaborator = {
  id: string
  name: string
  color: string
  avatar?: string | null
  /** The element that they are editing. */
  editingElementId?: string
}

export type ElementLock = { userId: string; userName: string; color: string; avatar?: string | null }
export type ElementLocks = ReadonlyMap<string, ElementLock>

/** Who edits which element. Of two in the same one, the later in the list holds it. */
export function lockedElements(collaborators: Collaborator[], currentUserId: string): ElementLocks {
  return new Map(
    collaborators.flatMap(({ id, name, color, avatar, editingElementId }): [string, ElementLock][] =>
      editingElementId && id !== currentUserId
        ? [[editingElementId, { userId: id, userName: name, color, avatar }]]
        : [],
    ),
  )
}
