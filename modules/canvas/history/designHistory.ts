import type { CanvasAction } from '~/modules/canvas/document/canvasAction'
import type { DesignPage } from '~/modules/create/services/page/designPage'
import type { DesignStore } from '~/modules/canvas/document/designStore'
import type { EditorState } from '~/modules/canvas/editor/editorState'
import { createStepHistory, type StepHistory } from '~/shared/editor/history/stepHistory'
import type { Observable } from '~/shared/editor/observable'
import { actionsBetween, applicableActions } from './undoSteps'

type Place = Pick<EditorState, 'pageId' | 'selectedIds' | 'enteredId'>

/** Each step brings back what was chosen before it; one that is made again chooses what it adds. */
export function createDesignHistory(store: DesignStore, state: Observable<EditorState>): StepHistory {
  return createStepHistory<DesignPage[], CanvasAction, Place>(store, {
    between: actionsBetween,
    applicable: applicableActions,
    place() {
      const { pageId, selectedIds, enteredId } = state.get()
      return { pageId, selectedIds, enteredId }
    },
    returnTo(place, done = []) {
      const added = done
        .flatMap((action) => (action.type === 'ADD_ELEMENT' ? action.elements : []))
        .filter(({ parentId }) => parentId === place.enteredId)
      const chosen = added.length ? added.map(({ id }) => id) : place.selectedIds
      state.set({ ...state.get(), ...place, selectedIds: chosen.filter(store.find), editingId: undefined })
    },
  })
}
