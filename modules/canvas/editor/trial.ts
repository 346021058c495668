import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import { settledPages } from '~/modules/canvas/document/designStore'
import type { CanvasAction } from '~/modules/canvas/document/canvasAction'
import { actionsBetween, applicableActions } from '~/modules/canvas/history/undoSteps'
import { text } from '~/packages/core/text'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { isToSave } from '~/shared/editor/documentStore'

const label = text('editor:history.endTrial', 'Discard what was tried')

export type Trial = {
  isOn: () => boolean
  begin: () => void
  /** Hands over what takes everything back that was tried, as a step of its own. The template stays as it was saved. */
  end: (apply: (change: Change) => void) => void
  /** The pages without what is being tried. */
  withoutIt: () => DesignPage[]
}

/** What the author of a template tries with the eyes of others. It is no part of the template. */
export function createTrial(store: DesignStore): Trial {
  let tried: { before: DesignPage[]; after: DesignPage[] }[] | undefined
  store.onChange(({ from, before, after }) => {
    if (!tried || !isToSave(from)) return
    const last = tried.at(-1)
    if (last?.after === before) last.after = after
    else tried.push({ before, after })
  })
  function back(): CanvasAction[] {
    const actions = tried?.toReversed().flatMap(({ before, after }) => actionsBetween(after, before)) ?? []
    return applicableActions(store.pages.get(), actions)
  }
  return {
    isOn: () => tried !== undefined,
    begin: () => void (tried ??= []),
    end(apply) {
      const actions = back()
      if (actions.length) apply({ label, actions })
      tried = undefined
    },
    withoutIt() {
      const pages = store.pages.get()
      const [only, ...others] = tried ?? []
      if (only?.after === pages && !others.length) return only.before
      return settledPages(pages, back())
    },
  }
}
