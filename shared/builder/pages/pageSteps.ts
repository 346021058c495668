import type { Editor } from 'grapesjs'
import type { Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { EditorHistory, HistoryState } from '~/shared/editor/history/editorHistory'
import { createObservable } from '~/shared/editor/observable'
import { describeLastChange, unnamedChange } from './describeLastChange'

/** A change that the builder does not know of. */
export type PageStep<State> = {
  label: Text
  before: State
  after: State
  /** The pages in view before it and after it. */
  from: string
  to: string
  /** Only another page came into view. */
  isTurn?: boolean
  /** The builder began anew. */
  isReload?: boolean
  /** Changes that go on, as of a text that is typed, are one step. */
  goesOn?: string
}

type Options<State> = {
  builder: () => Editor | undefined
  /** Brings back what was before a step, or after it. */
  play: (step: PageStep<State>, isBack: boolean) => void
  onPlayed: () => void
}

type Placed<State> = PageStep<State> & {
  /** The place of the builder's own history then. */
  at: number
}

const movedTo = <State>(at: number, steps: Placed<State>[]) => steps.map((step) => ({ ...step, at }))

/** One history of what the builder does and of what is done around it, in the order in which it was done. */
export function createPageSteps<State>({ builder, play, onPlayed }: Options<State>) {
  const names = createObservable<HistoryState>({})
  let done: Placed<State>[] = []
  let undone: Placed<State>[] = []
  const place = () => builder()?.UndoManager.getPointer() ?? -1

  function showNames(): void {
    const made = builder()
    const [last, next] = [done, undone].map((steps) => steps.findLast(({ isTurn }) => !isTurn))
    const word = ({ key, english }: Text) => translations.t(key, english)
    const isOwnLast = !made?.UndoManager.hasUndo() || (last && place() <= last.at)
    const isOwnNext = !made?.UndoManager.hasRedo() || (next && place() >= next.at)
    names.set({
      undo: isOwnLast || !made ? last && word(last.label) : word(describeLastChange(made)),
      redo: isOwnNext || !made ? next && word(next.label) : word(describeLastChange(made, 1)),
    })
  }

  function replay(step: Placed<State>, isBack: boolean): void {
    play(step, isBack)
    const at = place()
    // A builder that began anew has forgotten its own steps.
    if (step.isReload) {
      done = movedTo(at, done)
      undone = movedTo(at, undone)
    }
    const others = isBack ? undone : done
    others.push({ ...step, at })
  }

  /** False while somebody writes in a text: there the browser takes letters back. */
  function move(isBack: boolean): false | void {
    if (builder()?.getModel().isEditing()) return false
    const steps = isBack ? done : undone
    const step = steps.at(-1)
    const own = builder()?.UndoManager
    if (step && (isBack ? place() <= step.at : place() >= step.at)) {
      const isLast = step.isTurn && steps.length === 1 && !(isBack ? own?.hasUndo() : own?.hasRedo())
      if (isLast) return undefined
      steps.pop()
      replay(step, isBack)
      if (step.isTurn) return move(isBack)
    } else if (isBack) own?.undo()
    else own?.redo()
    onPlayed()
    return showNames()
  }

  const history: EditorHistory = { names, undo: () => move(true), redo: () => move(false) }
  return {
    history,
    showNames,
    /** What was done last, by the builder or around it. */
    last(): Text {
      const made = builder()
      const own = done.findLast(({ isTurn }) => !isTurn)
      const isOwn = !made?.UndoManager.hasUndo() || (own && place() <= own.at)
      return isOwn || !made ? (own?.label ?? unnamedChange) : describeLastChange(made)
    },
    clear() {
      done = []
      undone = []
      showNames()
    },
    /** What was taken back before can't be made again after new work. */
    forgetUndone() {
      undone = []
    },
    record(step: PageStep<State>): void {
      const stack = builder()?.UndoManager.getStack() as unknown as { length: number; pop: () => void } | undefined
      while (stack && stack.length - 1 > place()) stack.pop()
      const last = done.at(-1)
      if (step.goesOn !== undefined && last?.goesOn === step.goesOn && last.at === place()) last.after = step.after
      else done.push({ ...step, at: place() })
      if (step.isReload) done = movedTo(place(), done)
      undone = []
      showNames()
    },
  }
}
