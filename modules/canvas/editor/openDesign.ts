import type { DesignPage } from '~/shared/drawing/page/designPage'
import { type Change, createDesignStore, type DesignStore } from '~/modules/canvas/document/designStore'
import { createDesignHistory } from '~/modules/canvas/history/designHistory'
import { actionsBetween, applicableActions } from '~/modules/canvas/history/undoSteps'
import { Camera } from '~/modules/canvas/stage/Camera'
import type { DesignMetadata } from '~/shared/drawing/stored/design'
import { type ChangeSource, isToSave } from '~/shared/editor/documentStore'
import type {
  Beside,
  EditorHistory,
  HistoryState,
  HistoryStep,
  HistorySteps,
} from '~/shared/editor/history/editorHistory'
import { createJoinedHistory } from '~/shared/editor/history/joinedHistory'
import type { SharedHistory } from '~/shared/editor/history/sharedHistory'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { createPersistence, type PersistenceState } from '~/shared/editor/saving/persistence'
import type { ElementLock, ElementLocks } from '~/modules/canvas/together/elementLocks'
import type { EditorState } from './editorState'
import type { ProjectType } from '~/shared/drawing/permissions/atomicPermission'
import { wordsOfOperation } from '~/packages/core/templates/rules/designParts'
import type { Operation } from '~/packages/core/templates/rules/permissionCatalogue'
import {
  type AssetSource,
  type DesignPermissions,
  resolveDesignPermissions,
} from '~/shared/drawing/permissions/designPermissions'
import { differingFields } from '~/modules/canvas/together/differingFields'
import { type Text, text } from '~/packages/core/text'
import { singleRules, togetherAgain } from '~/shared/drawing/permissions/singleRules'
import type { PageLook } from './pageLook'
import { createTrial } from './trial'
import { createJudge, permittedChange } from './permissions/permittedChange'

type Finish = (isSaving: boolean) => void
type Step = HistoryStep<DesignPage[]>

export type OpenDesign = {
  store: DesignStore
  camera: Camera
  state: Observable<EditorState>
  history: Observable<HistoryState>
  persistence: PersistenceState
  isReadOnly: boolean
  /** What is known beside the pages. It is saved with them. */
  metadata: Observable<DesignMetadata>
  /** What is shared only for a while is no step of undo, also not in company. */
  setMetadata: (next: DesignMetadata, isStep?: boolean) => void
  /** Writes rules as a step of undo. Live changes are one step with those after them, until `settle`. */
  changeRules: (label: Text, next: DesignMetadata, isLive?: boolean) => void
  /** What is known beside the pages is being written now: by which name, or because an older step is moved. */
  writing: () => { label?: Text; beside?: Beside; isOlderStep?: boolean } | undefined
  projectType: ProjectType
  /** As whom the author of a template looks at it; nothing for the type that it has. What is tried as others goes back. */
  viewMode: Observable<ProjectType | undefined>
  /** The pages as they are to be saved. */
  withoutTrial: () => DesignPage[]
  permissions: Observable<DesignPermissions>
  /** What folders of the brand have shown to choose from, where a template leaves nothing else. */
  offered: Set<string>
  /** Other colours in which the pages are only shown: nothing of them is written. */
  pageLook: Observable<PageLook | undefined>
  /** Elements that colleagues are editing. */
  held: Observable<ElementLocks>
  /** Whether this may be done to an element: it is there, not locked, and no rule refuses it. */
  may: (elementId: string, operation: Operation) => boolean
  /** Those of some elements with which it may be done. Says why if the rules leave none. */
  allowed: (elementIds: string[], operation: Operation) => string[]
  /** Runs a command as one step of undo, and chooses what it names. */
  run: (change: Change | undefined, select?: string[], from?: 'person' | 'template') => boolean
  /** Brings back how the design was before, which no rule refuses; as one step. */
  restore: (change: Change) => void
  /** Changes while a value is still being dragged or typed; all of it is one step, which `settle` ends. */
  runLive: (change: Change) => void
  settle: () => void
  /** From now on all changes are one step, until the history resumes. */
  suppressHistory: () => void
  resumeHistory: () => void
  /** Ends the step that is under way; what follows is another one. */
  forceCommitHistory: () => void
  undo: () => void
  redo: () => void
  /** All steps that can be taken back or done again; `history` tells when they change. */
  steps: () => HistorySteps<DesignPage[]>
  /** Makes the design as it was when so many steps were done, which is a step of its own. What colleagues did since stays. */
  returnToStep: (count: number) => void
  /** What is done from now on is remembered together with colleagues, after the steps so far. */
  shareHistory: (shared: SharedHistory<DesignPage[]>) => void
  /** Undo while a text is being written goes by what was shared of it. */
  sharedHistory: () => Pick<EditorHistory, 'undo' | 'redo'> | undefined
  update: (next: Partial<EditorState>) => void
  select: (ids: string[], enteredId?: string) => void
  /** What a running gesture or a text being written would still do is done first. A save interrupts neither of them. */
  commitInteraction: (isSaving?: boolean) => void
  /** Set by whoever has something to finish; gives back how to leave again. */
  onCommit: (finish: Finish) => () => void
}

/** A colleague is at it, or the rules of the design refuse it; what they refuse is named where it is one thing. */
export type Refusal = { by?: ElementLock; what?: Text; source?: AssetSource }

type Opened = {
  isReadOnly?: boolean
  projectType?: ProjectType
  metadata?: DesignMetadata
  /** Nothing of what the person wanted to do is allowed. */
  onRefused?: (why: Refusal) => void
}

const returnLabel = text('editor:history.returnTo', 'Restore a version')

/** What nobody does to an element while a colleague edits it. Its words and colours stay open to all. */
const keptForOthers = new Set<Operation>(['move', 'resize', 'rotate', 'delete'])

/** A design with all that an editor keeps beside it, outside of React. */
export function openDesign(
  pages: DesignPage[],
  { isReadOnly = false, projectType = 'design', metadata: known = {}, onRefused }: Opened = {},
): OpenDesign {
  let isFormer = false
  let isReturning = false
  const permitted = (change: Change, refuse?: (what: Text) => void) =>
    isFormer ? change : permittedChange(change, store, permissions.get(), refuse)
  const store = createDesignStore(pages, (change) => {
    return !isReadOnly && !state.get().cannotDraw && permitted(change) === change
  })
  const state = createObservable<EditorState>({ pageId: pages[0]?.id ?? '', selectedIds: [], tool: 'select' })
  const history = createDesignHistory(store, state)
  const steps = createJoinedHistory(history)
  const held = createObservable<ElementLocks>(new Map())
  let shared: SharedHistory<DesignPage[]> | undefined
  const persistence = createPersistence()
  const metadata = createObservable(known)
  const viewMode = createObservable<ProjectType | undefined>(undefined)
  const finishers = new Set<Finish>()
  let isHeld = false
  let writing: ReturnType<OpenDesign['writing']>
  const update = (next: Partial<EditorState>) => state.set({ ...state.get(), ...next })

  const offered = new Set<string>()
  const openPage = () => store.page(state.get().pageId)
  function resolve(): DesignPermissions {
    const rules = resolveDesignPermissions({
      rules: metadata.get(),
      projectType: viewMode.get() ?? projectType,
      viewOnly: isReadOnly,
      openPage,
    })
    const locks = held.get()
    const answers = { ...rules, isOfBrand: (content: string) => offered.has(content) }
    if (!locks.size) return answers
    return {
      ...answers,
      canOnElement(element, operation, page) {
        // The box of a text grows with the words of all who write in it.
        const isKept = locks.has(element.id) && keptForOthers.has(operation) && state.get().editingId !== element.id
        return !isKept && rules.canOnElement(element, operation, page)
      },
    }
  }
  const permissions = createObservable(resolve())
  const trial = createTrial(store)
  for (const source of [viewMode, held]) source.subscribe(() => permissions.set(resolve()))
  metadata.subscribe(() => {
    // No rule holds the author of a template, and thousands of elements would look for what has changed.
    if ((viewMode.get() ?? projectType) !== 'template') permissions.set(resolve())
  })

  /** The points of a shape are shown for as long as it alone is chosen, and a cell waits as long. */
  state.subscribe(() => {
    const { shaping, cell, croppingId, selectedIds, tool, editingId } = state.get()
    if (croppingId && (selectedIds.join() !== croppingId || tool !== 'select')) update({ croppingId: undefined })
    if (cell && selectedIds[0] !== cell.elementId) update({ cell: undefined })
    const isChosen = selectedIds.length === 1 && selectedIds[0] === shaping?.elementId
    if (shaping && (!isChosen || editingId || tool !== 'select')) update({ shaping: undefined })
  })

  /** Nothing stays chosen that is no longer there, and a page that is gone gives way to its neighbour. */
  function keepInPlace(): void {
    const { pageId, selectedIds, enteredId, editingId } = state.get()
    const kept = selectedIds.filter(store.find)
    const page = store.page(pageId) ?? store.pages.get()[0]
    const isThere = (id?: string) => !id || !!store.find(id)
    const areThere = kept.length === selectedIds.length && isThere(enteredId) && isThere(editingId)
    if (areThere && page?.id === pageId) return
    update({
      pageId: page?.id ?? '',
      selectedIds: kept,
      enteredId: isThere(enteredId) ? enteredId : undefined,
      // One that comes back would open with all of it marked, and the next letter would replace it.
      editingId: isThere(editingId) ? editingId : undefined,
    })
  }
  // After the history, which has to know what was chosen before.
  store.onChange(({ from }) => {
    if (isToSave(from) && !trial.isOn()) persistence.markDirty()
    keepInPlace()
  })

  function endStep(): void {
    history.resumeHistory()
    shared?.stopCapturing()
  }
  const settle = () => (isHeld ? undefined : endStep())

  const may: OpenDesign['may'] = (elementId, operation) =>
    !isReadOnly && !store.find(elementId)?.locked && createJudge(store.find, permissions.get())(elementId, operation)

  function commitInteraction(isSaving = false): void {
    for (const finish of finishers) finish(isSaving)
    if (!isSaving) settle()
  }

  function suppressHistory(): void {
    isHeld = true
    history.suppressHistory()
  }

  function resumeHistory(): void {
    isHeld = false
    endStep()
  }

  function setMetadata(next: DesignMetadata, why?: typeof writing): void {
    if (isReadOnly) return
    writing = why
    metadata.set(next)
    writing = undefined
    persistence.markDirty()
  }

  function changeRules(label: Text, next: DesignMetadata, isLive = false): void {
    if (isReadOnly) return
    if (isLive) history.suppressHistory()
    else settle()
    const [before, after] = [singleRules(metadata.get()), singleRules(next)]
    const [redone, undone] = [differingFields(before, after), differingFields(after, before)]
    if (!redone || !undone) return
    const move = (fields: object) => () => {
      const rules = togetherAgain({ ...singleRules(metadata.get()), ...fields })
      if (isReturning) changeRules(returnLabel, rules, true)
      else setMetadata(rules, { isOlderStep: true })
    }
    const beside = { undo: move(undone), redo: move(redone) }
    setMetadata(next, { label, beside })
    history.carry(label, beside)
  }

  function refuse(elementIds: string[], what?: Text): void {
    const [by] = elementIds.flatMap((id) => held.get().get(id) ?? [])
    onRefused?.({ by, what })
  }

  function apply(change: Change, from: ChangeSource = 'person'): boolean {
    let why: Text | undefined
    const allowed = isReadOnly ? change : permitted(change, (what) => (why ??= what))
    if (change.actions.length && !allowed.actions.length) refuse(state.get().selectedIds, why)
    return store.applyChange(allowed, from)
  }

  /** What is tried has a history of its own: the author's rules are none of its steps. */
  let endTried: (() => void)[] = []
  // After the permissions, which no longer hold the author then.
  viewMode.subscribe(() => {
    if (projectType === 'template' && viewMode.get() === 'restricted_design') {
      if (trial.isOn()) return
      settle()
      trial.begin()
      endTried = [history.nest(), ...(shared ? [shared.nest()] : [])]
    } else if (trial.isOn()) {
      settle()
      for (const end of endTried) end()
      trial.end(apply)
    }
  })

  /** What was done before colleagues came is older than all since. */
  function allSteps(): HistorySteps<DesignPage[]> {
    const [first, then] = [history.steps(), shared?.steps()]
    return { done: [...first.done, ...(then?.done ?? [])], undone: [...first.undone, ...(then?.undone ?? [])] }
  }

  /** Whether no step would take away what a colleague is working on; says so if one would. */
  function areFree(undo: Step[], redo: Step[] = []): boolean {
    if (held.get().size === 0) return true
    const spans = [
      ...undo.flatMap((step) => step.spans ?? []),
      ...redo.flatMap((step) => (step.spans ?? []).map(({ before, after }) => ({ before: after, after: before }))),
    ]
    const ids = (pages: DesignPage[]) => new Set(pages.flatMap(({ elements }) => elements.map(({ id }) => id)))
    const kept = spans.flatMap(({ before, after }) => {
      const left = ids(before)
      return [...ids(after)].filter((id) => !left.has(id) && held.get().has(id) && store.find(id))
    })
    if (kept.length > 0) refuse(kept)
    return kept.length === 0
  }

  function move(history: Pick<EditorHistory, 'undo' | 'redo'>, way: 'undo' | 'redo'): void {
    const { done, undone } = allSteps()
    if (way === 'undo' ? areFree(done.slice(-1)) : areFree([], undone.slice(0, 1))) history[way]()
  }

  function returnToStep(count: number): void {
    commitInteraction()
    resumeHistory()
    const { done, undone } = allSteps()
    if (!areFree(done.slice(count), undone.slice(0, Math.max(0, count - done.length)))) return
    const change = (from: DesignPage[], to: DesignPage[]) => {
      const actions = applicableActions(store.pages.get(), actionsBetween(from, to))
      apply({ label: returnLabel, actions })
    }
    history.suppressHistory()
    isFormer = isReturning = true
    for (const { spans = [], beside = [] } of done.slice(count).toReversed()) {
      for (const { before, after } of spans.toReversed()) change(after, before)
      for (const { undo } of beside.toReversed()) undo()
    }
    for (const { spans = [], beside = [] } of undone.slice(0, Math.max(0, count - done.length))) {
      for (const { before, after } of spans) change(before, after)
      for (const { redo } of beside) redo()
    }
    isFormer = isReturning = false
    settle()
  }

  return {
    store,
    state,
    persistence,
    steps: allSteps,
    returnToStep,
    withoutTrial: trial.withoutIt,
    isReadOnly,
    history: steps.names,
    held,
    sharedHistory() {
      const together = shared
      return together && { undo: () => move(together, 'undo'), redo: () => move(together, 'redo') }
    },
    shareHistory(next) {
      settle()
      history.rest()
      shared = next
      steps.goOnWith(next)
      if (trial.isOn()) endTried.push(next.nest())
    },
    camera: new Camera(),
    update,
    commitInteraction,
    metadata,
    projectType,
    viewMode,
    permissions,
    offered,
    pageLook: createObservable<PageLook | undefined>(undefined),
    settle,
    resumeHistory,
    setMetadata: (next, isStep = true) => setMetadata(next, isStep ? undefined : { isOlderStep: true }),
    changeRules,
    writing: () => writing,
    may,
    allowed(elementIds, operation) {
      const isFree = (id: string) => may(id, operation)
      if (elementIds.every(isFree)) return elementIds
      const free = elementIds.filter(isFree)
      const isRuled = !isReadOnly && elementIds.some((id) => !store.find(id)?.locked)
      if (!free.length && isRuled) refuse(elementIds, wordsOfOperation(operation))
      return free
    },
    suppressHistory,
    forceCommitHistory() {
      const wasHeld = isHeld
      resumeHistory()
      if (wasHeld) suppressHistory()
    },
    run(change, select, from) {
      settle()
      const isChanged = !!change && apply(change, from)
      if (select && isChanged) update({ selectedIds: select, tool: 'select' })
      return isChanged
    },
    restore(change) {
      settle()
      isFormer = true
      apply(change)
      isFormer = false
    },
    runLive(change) {
      history.suppressHistory()
      apply(change)
    },
    undo() {
      commitInteraction()
      resumeHistory()
      move(steps, 'undo')
    },
    redo() {
      commitInteraction()
      resumeHistory()
      move(steps, 'redo')
    },
    select: (selectedIds, enteredId) => update({ selectedIds, enteredId }),
    onCommit(finish) {
      finishers.add(finish)
      return () => finishers.delete(finish)
    },
  }
}
