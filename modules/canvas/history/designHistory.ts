import type { CanvasAction } from '~/modules/canvas/document/canvasAction'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { DesignStore } from '~/modules/canvas/document/designStore'
import type { EditorState } from '~/modules/canvas/editor/editorState'
import { createStepHistory, type StepHistory } from '~/shared/editor/history/stepHistory'
import type { Observable } from '~/shared/editor/observable'
import { actionsBetween, applicableActions } from './undoSteps'

/** Each step brings back what was chosen before it; one that is made again chooses what it adds. */
export function createDesignHistory(store: DesignStore, state: Observable<EditorState>): StepHistory<DesignPage[]> {
  return createStepHistory<DesignPage[], CanvasAction>(store, {
    size: 200,
    between: actionsBetween,
    applicable: applicableActions,
    markPlace() {
      const { pageId, selectedIds, enteredId } = state.get()
      return (done = []) => {
        const added = done
          .flatMap((action) => (action.type === 'ADD_ELEMENT' ? action.elements : []))
          .filter(({ parentId }) => parentId === enteredId)
        const chosen = added.length ? added.map(({ id }) => id) : selectedIds
        const place = { pageId, enteredId, selectedIds: chosen.filter(store.find) }
        state.set({ ...state.get(), ...place, editingId: undefined })
      }
    },
  })
}
