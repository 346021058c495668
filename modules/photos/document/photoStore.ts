import type { PhotoContent } from '~/modules/photos/model/photoLayer'
import { createDocumentStore, type DocumentStore } from '~/shared/editor/documentStore'
import { createStepHistory, type StepHistory } from '~/shared/editor/history/stepHistory'
import type { Observable } from '~/shared/editor/observable'

/** What takes the place of what was there. Layers that stay the same are never copied, so a step keeps only references. */
type PhotoAction = Partial<PhotoContent>

export type PhotoStore = DocumentStore<PhotoContent, PhotoAction>

const isSame = (one: PhotoContent, other: PhotoContent) =>
  (['layers', 'width', 'height', 'dpi', 'grids', 'snapMode'] as const).every((key) => one[key] === other[key])

export function createPhotoStore(opened: PhotoContent, isReadOnly: boolean): PhotoStore {
  return createDocumentStore<PhotoContent, PhotoAction>(opened, {
    reduce: (content, actions) => {
      const next = Object.assign({}, content, ...actions) as PhotoContent
      return isSame(content, next) ? content : next
    },
    mayChange: () => !isReadOnly,
  })
}

/** Undo also brings back which layers were chosen. */
export function createPhotoHistory(store: PhotoStore, chosen: Observable<ReadonlySet<string>>): StepHistory {
  return createStepHistory<PhotoContent, PhotoAction>(store, {
    between: (from, to) => (isSame(from, to) ? [] : [to]),
    markPlace: () => {
      const there = chosen.get()
      return () => chosen.set(there)
    },
  })
}
