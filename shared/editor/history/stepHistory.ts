import { translations } from '~/packages/core/translations'
import { type ChangeEvent, type DocumentStore, isOwnWork } from '~/shared/editor/documentStore'
import { createObservable } from '~/shared/editor/observable'
import { type Command, CommandHistory } from './CommandHistory'
import type { Beside, EditorHistory, HistoryState, HistoryStep, HistorySteps, Span } from './editorHistory'

export type StepHistory<Content = unknown> = EditorHistory & {
  steps: () => HistorySteps<Content>
  /** From now on all changes are one step, until the history resumes. */
  suppressHistory: () => void
  resumeHistory: () => void
  /** Remembers what was done beside the content, in the step that is under way or as one of its own. */
  carry: (label: ChangeEvent<unknown>['label'], beside: Beside) => void
  /** From now on another history remembers what is done. The steps so far can still be taken back. */
  rest: () => void
  /** Begins a history within this one, which nobody can go back behind. Gives back how to end it: its steps are forgotten. */
  nest: () => () => void
}

type Rules<Content, Action> = {
  /** The smallest actions that turn one content into another. */
  between: (from: Content, to: Content) => Action[]
  /** What of a step can still be done: others may have changed the same since. */
  applicable?: (now: Content, actions: Action[]) => Action[]
  /** Remembers what the person has chosen, and answers how to go back to it; with the actions of a step made again. */
  markPlace?: () => GoBack<Action>
  /** How many steps can be taken back. */
  size?: number
}

type GoBack<Action> = (done?: Action[]) => void
type Started<Content, Action> = {
  goBack?: GoBack<Action>
  /** Own work, without what colleagues did in between. */
  spans: Span<Content>[]
  /** Where the span that is under way began. */
  from: Content
  label?: ChangeEvent<Content>['label']
  beside: Beside[]
}

/** One undo for a person's every change, wherever it was made. It keeps the differences, never whole documents. */
export function createStepHistory<Content, Action>(
  store: DocumentStore<Content, Action>,
  { between, applicable = (_, actions) => actions, markPlace, size }: Rules<Content, Action>,
): StepHistory<Content> {
  let steps = new CommandHistory<undefined>(size)
  /** What a list of the steps shows. Contents share all that stayed the same. */
  const shown = new WeakMap<Command<undefined, void>, HistoryStep<Content>>()
  const names = createObservable<HistoryState>({})
  let started: Started<Content, Action> | undefined
  let isResting = false
  const wordsOf = ({ key, english }: ChangeEvent<Content>['label']) => translations.t(key, english)
  /** What is under way can be taken back as well. */
  const newest = () => (started?.label ? wordsOf(started.label) : steps.getUndoName())
  const follow = () => names.set({ undo: newest(), redo: steps.getRedoName() })
  steps.setOnChange(follow)
  const goOn = (next: typeof steps) => {
    steps = next
    follow()
  }

  function record(
    label: ChangeEvent<Content>['label'],
    spans: Span<Content>[],
    goBack?: GoBack<Action>,
    beside: Beside[] = [],
  ): void {
    const again = spans.flatMap(({ before, after }) => between(before, after))
    const back = spans.toReversed().flatMap(({ before, after }) => between(after, before))
    if (!again.length && !beside.length) return follow()
    const play = (actions: Action[]) =>
      store.applyChange({ label, actions: applicable(store.content.get(), actions) }, 'undo')
    let isDone = true
    // The change is made already: only later runs of the step make it again.
    const execute = () => {
      if (isDone) {
        isDone = false
        return
      }
      play(again)
      for (const { redo } of beside) redo()
      goBack?.(again)
    }
    const undo = () => {
      play(back)
      for (const { undo: takeBack } of beside.toReversed()) takeBack()
      goBack?.()
    }
    const name = wordsOf(label)
    const command = { name, execute, undo }
    const now = store.content.get()
    const [before, after] = [spans[0]?.before ?? now, spans.at(-1)?.after ?? now]
    shown.set(command, { name, label, at: Date.now(), before, after, spans, beside })
    steps.execute(command, undefined)
  }

  function resumeHistory(): void {
    const finished = started
    started = undefined
    if (!finished?.label) return
    const after = store.content.get()
    const last = finished.from === after ? [] : [{ before: finished.from, after }]
    record(finished.label, [...finished.spans, ...last], finished.goBack, finished.beside)
  }

  store.onChange(({ from, label, before, after }) => {
    if (isResting) {
      if (isOwnWork(from)) steps.forgetUndone()
    } else if (!started) {
      if (isOwnWork(from)) record(label, [{ before, after }], markPlace?.())
    } else if (isOwnWork(from)) {
      started.label = label
      if (names.get().undo !== newest()) follow()
    } else {
      if (started.from !== before) started.spans.push({ before: started.from, after: before })
      started.from = after
    }
  })

  return {
    names,
    steps() {
      const { done, undone } = steps.getCommands()
      const stepOf = (command: Command<undefined, void>) => shown.get(command) ?? []
      return { done: done.flatMap(stepOf), undone: undone.flatMap(stepOf) }
    },
    undo: () => steps.undo(undefined),
    redo: () => steps.redo(undefined),
    suppressHistory() {
      started ??= { goBack: markPlace?.(), spans: [], from: store.content.get(), beside: [] }
    },
    resumeHistory,
    carry(label, beside) {
      if (isResting) steps.forgetUndone()
      else if (started) {
        started.label = label
        started.beside.push(beside)
      } else record(label, [], markPlace?.(), [beside])
    },
    rest() {
      resumeHistory()
      isResting = true
    },
    nest() {
      resumeHistory()
      const outer = steps
      const inner = new CommandHistory<undefined>(size)
      inner.setOnChange(follow)
      goOn(inner)
      return () => {
        resumeHistory()
        goOn(outer)
      }
    },
  }
}
