import type { Change } from '~/modules/canvas/document/designStore'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { permittedChange } from './permittedChange'

const countOf = ({ actions }: Change) =>
  actions.reduce((sum, action) => sum + (action.type === 'BULK_UPDATE_ELEMENT' ? action.changes.length : 0), 0)

/**
 * What of a change for a whole design is to be done: what somebody has locked stays, and so does what the rules fix. `locked` is
 * how many elements that leaves alone.
 */
export function openChange({ store, permissions }: OpenDesign, change: Change): { change: Change; locked: number } {
  const actions = change.actions.flatMap((action) => {
    if (action.type !== 'BULK_UPDATE_ELEMENT') return action
    const changes = action.changes.filter(({ elementId }) => !store.find(elementId)?.locked)
    return changes.length > 0 ? { ...action, changes } : []
  })
  const open = permittedChange({ ...change, actions }, store, permissions.get())
  return { change: open, locked: countOf(change) - countOf(open) }
}
