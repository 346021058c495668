import type { Component, Editor } from 'grapesjs'
import type { Text } from '~/packages/core/text'
import type { EditorHistory } from '~/shared/editor/history/editorHistory'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { type BuiltPages, findPage, isSame, isSamePage } from './builtPages'
import { createHeldPages } from './heldPages'
import { createPageSteps } from './pageSteps'
import { createPageWork } from './pageWork'

/** The pages with all that an editor keeps beside them, such as the subject of a mail. */
export type PagesWith<Facts> = BuiltPages & { facts: Facts }

export type OpenPages<Facts> = {
  /** As they were before the builder changed them; names, order and facts are always those of now. */
  content: Observable<PagesWith<Facts>>
  /** The page in view. */
  current: Observable<string>
  builder: Observable<Editor | undefined>
  selected: Observable<Component | undefined>
  /** Counts what changes on the page in view. */
  changes: Observable<number>
  history: EditorHistory
  /** All as it is now. */
  read: () => PagesWith<Facts>
  /** Changes names, order or facts, as one step; with `goesOn` the next change of the same is part of it. */
  change: (label: Text, next: PagesWith<Facts>, options?: { show?: string; goesOn?: string }) => void
  /** Puts other pages in the place of all, as one step. */
  replace: (label: Text, next: PagesWith<Facts>) => void
  /** Takes over what somebody else saved, which nobody takes back. */
  takeOver: (next: PagesWith<Facts>) => void
  show: (id: string) => void
  /** Gives the pages to a builder that has started; gives back how to take them away. */
  attach: (builder: Editor) => () => void
  onChange: (listener: () => void) => () => void
  /** What was done last, in words. */
  lastChange: () => Text
}

/** What the stage and the panels know of the pages, whatever else an editor keeps of them. */
export type BuilderSide = Pick<
  OpenPages<unknown>,
  'builder' | 'selected' | 'changes' | 'current' | 'history' | 'attach' | 'show'
>

/** Pages for as long as they are open in an editor. */
export function createOpenPages<Facts>(opened: PagesWith<Facts>): OpenPages<Facts> {
  type State = PagesWith<Facts>
  const content = createObservable(opened)
  const current = createObservable(opened.pages[0]?.id ?? '')
  const builder = createObservable<Editor | undefined>(undefined)
  const selected = createObservable<Component | undefined>(undefined)
  const changes = createObservable(0)
  const listeners = new Set<() => void>()
  const held = createHeldPages()
  const work = createPageWork(builder, current)
  const tell = () => {
    for (const listener of listeners) listener()
  }

  function read(): State {
    work.note()
    const [made, known] = [builder.get(), content.get()]
    return made && work.touched.size > 0 ? { ...known, ...held.read(made, known, work.touched) } : known
  }

  function open(id: string): void {
    const made = builder.get()
    work.note()
    current.set(id)
    if (!made || made.Pages.getSelected()?.getId() === id) return
    selected.set(undefined)
    work.quietly(() => {
      made.select()
      held.hold(
        made,
        content.get().pages.find((page) => page.id === id),
      )
      made.Pages.select(id)
    })
  }

  function go(state: State, id: string, isReload = false): void {
    const made = builder.get()
    const target = state.pages.some((page) => page.id === id) ? id : (state.pages[0]?.id ?? '')
    content.set(state)
    if (!made || !isReload) return open(target)
    work.quietly(() => held.load(made, state, target))
    selected.set(undefined)
    return current.set(target)
  }

  const steps = createPageSteps<State>({
    builder: builder.get,
    play(step, isBack) {
      const id = isBack ? step.from : step.to
      if (step.isTurn) open(id)
      else go(isBack ? step.before : step.after, id, step.isReload)
    },
    onPlayed() {
      work.touch()
      tell()
    },
  })

  function takeOver(next: State): void {
    const [made, now] = [builder.get(), read()]
    const isKept = (id: string) => isSamePage(findPage(now, id), findPage(next, id))
    if (made && isSame(now.styles, next.styles) && isKept(current.get())) {
      work.quietly(() => {
        for (const id of held.ids().filter((one) => !isKept(one))) held.letGo(made, id)
      })
      return content.set(next)
    }
    work.touched.clear()
    go(next, current.get(), true)
    return steps.clear()
  }

  function attach(made: Editor): () => void {
    builder.set(made)
    go(content.get(), current.get(), true)
    const follow = () => {
      if (!work.note()) return
      steps.forgetUndone()
      steps.showNames()
      tell()
    }
    made.on('update', () => {
      changes.set(changes.get() + 1)
      follow()
    })
    made.on('component:input', () => {
      // The builder tells of a new part a moment later, when somebody may be writing in it.
      follow()
      work.touch()
      tell()
    })
    made.on('component:selected component:deselected', () => selected.set(made.getSelected()))
    return () => {
      content.set(read())
      held.forget()
      builder.set(undefined)
      selected.set(undefined)
      steps.clear()
    }
  }

  return {
    content,
    current,
    builder,
    selected,
    changes,
    history: steps.history,
    read,
    attach,
    takeOver,
    change(label, next, { show = current.get(), goesOn } = {}) {
      const [before, from] = [content.get(), current.get()]
      go(next, show)
      steps.record({ label, before, after: next, from, to: current.get(), goesOn })
      tell()
    },
    replace(label, next) {
      const [before, from] = [read(), current.get()]
      go(next, from, true)
      steps.record({ label, before, after: next, from, to: current.get(), isReload: true })
      tell()
    },
    show(id) {
      const [from, state] = [current.get(), content.get()]
      if (id === from) return
      open(id)
      steps.record({ label: { key: '', english: '' }, before: state, after: state, from, to: id, isTurn: true })
    },
    lastChange: steps.last,
    onChange(listener) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
  }
}
